/** One line of a printout; the servers answer ready lists of them. */
export interface PrintLine {
  content: string
  /** 0 left, 1 centre, 2 right; or the digit as text. */
  position: 0 | 1 | 2 | '0' | '1' | '2'
  /** 1: large type. */
  size: number
  /** 0 normal, 1 bold, 2 italic. */
  fontstyle: 0 | 1 | 2
  newlineNum: number
  /** 1: a separator after the line, before the blank lines. */
  cutoffline: 0 | 1
  /** 0 text, 1 image, 2 bar code, 3 QR code. */
  contenttype: 0 | 1 | 2 | 3
}

type Printed = (answer?: any) => void

export const ULMPrint = {
  doPrintByBlueTooth(_contentList: PrintLine[], _ok?: Printed, _fail?: (message: any) => void) {},
  doPrint(_data: any, _ok?: Printed, _fail?: (message: any, detail?: string) => void) {},
}
