type Told = (answer: any) => void

export const ULMCARD = {
  readCard(_ok?: Told, _fail?: Told, _request?: Record<string, any>) {},
  writeCard(_ok?: Told, _fail?: Told, _request?: Record<string, any>) {},
  makeCard(_ok?: Told, _fail?: Told, _request?: Record<string, any>) {},
}
