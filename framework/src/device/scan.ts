export const ULMScan = {
  doScan(_cb?: (text: string) => void) {},
}
