export const ULMNFC = {
  nfcClose(_ok?: () => void, _fail?: (message: string) => void) {},
}
