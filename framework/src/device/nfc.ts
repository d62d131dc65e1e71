type Done = () => void
type Told = (text: string) => void

/** 2 reads the tag's id, anything else its content. */
export type NfcMode = number

export const ULMNFC = {
  doScan(_cb?: Told, _mode?: NfcMode) {},
  doScanBackstage(_ok?: Told, _fail?: Told, _mode?: NfcMode) {},
  doWrite(_data: Record<string, any>, _ok?: Told, _fail?: Told) {},
  nfcClose(_ok?: Done, _fail?: Told) {},
}
