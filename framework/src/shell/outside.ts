/** Services outside the system, and the phone shell's own script: settings of the build, which the entry fills in. */
export interface OutsideServices {
  /** Puts the phone shell's plugins on the page; not asked for where they are already there. */
  shellBridge: string
  wxSdk: string
  /** The monitoring service: its client's script, our project's id there, and where reports go. */
  monitorClient: string
  monitorPid: string
  monitorReports: string
  /** The server that finds an address on the map, and its key. */
  geocoder: string
  mapKey: string
  /** The script of the map on the screens, and its key. */
  aMapScript: string
  aMapKey: string
  /** Shows an office document whose address follows this one. */
  officeViewer: string
  /** Tells the map app who hands a destination over. */
  mapSource: string
}

export const outside: OutsideServices = {
  shellBridge: '',
  wxSdk: '',
  monitorClient: '',
  monitorPid: '',
  monitorReports: '',
  geocoder: '',
  mapKey: '',
  aMapScript: '',
  aMapKey: '',
  officeViewer: '',
  mapSource: '',
}

export function setOutsideServices(settings: Partial<OutsideServices>) {
  Object.assign(outside, settings)
}
