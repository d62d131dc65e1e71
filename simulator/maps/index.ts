import type { Events } from './events'
import { Autocomplete } from './autocomplete'
import { DistrictSearch } from './districtSearch'
import { Geocoder } from './geocoder'
import { InfoWindow } from './infoWindow'
import { LabelMarker } from './labelMarker'
import { LabelsLayer } from './labelsLayer'
import { PlainMap } from './map'
import './map.css'
import { Marker } from './marker'
import { MassMarks } from './massMarks'
import { OverlayGroup } from './overlayGroup'
import { PlaceSearch } from './placeSearch'
import { Polygon } from './polygon'
import { Polyline } from './polyline'
import { Satellite } from './satellite'
import { Text } from './text'
import { ToolBar } from './toolBar'
import { Bounds, Icon, LngLat, Pixel, Size } from './values'

const event = {
  addListener: (source: Events, name: string, listener: () => void) => source.on(name, listener),
  addDomListener(element: HTMLElement, name: string, listener: EventListener) {
    element.addEventListener(name, listener)
    return { remove: () => element.removeEventListener(name, listener) }
  },
  removeListener: (listener?: { remove(): void }) => listener?.remove(),
}

/**
 * A plain map for work without a map key: the part of the map service's library that the screens use. Its places are
 * made up.
 */
export const plainMap = {
  Map: PlainMap,
  Marker,
  Text,
  Polyline,
  Polygon,
  OverlayGroup,
  LabelsLayer,
  LabelMarker,
  MassMarks,
  InfoWindow,
  TileLayer: { Satellite },
  ToolBar,
  Geocoder,
  PlaceSearch,
  Autocomplete,
  DistrictSearch,
  Bounds,
  Icon,
  LngLat,
  Pixel,
  Size,
  event,
  /** All parts are there from the start. */
  plugin: (_names: string | string[], done?: () => void) => void setTimeout(() => done?.()),
}
