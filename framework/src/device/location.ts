export interface LocationOptions {
  type?: 'gcj02' | 'wgs84'
  locationTimeout?: number
  reGeocodeTimeout?: number
}

export type Located = (latitude: number, longitude: number, address: string) => void
type Done = () => void

export const ULMLocation = {
  getLocation(_ok?: Located, _fail?: (error?: any) => void, _options?: LocationOptions) {},
  runLocationPoll(_options?: { keepAlive?: boolean; startAndEndTime?: string }) {},
  killLocationPoll(_ok?: Done, _fail?: Done) {},
  locationAvailable(_ok?: Done, _fail?: (message: string) => void) {},
}
