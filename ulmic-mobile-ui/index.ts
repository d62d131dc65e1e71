export { default as App } from './src/base/App/index.vue'
export { ULMBaseUI, type PhotoSource } from './src/baseUI'
export { default as DateSpan } from './src/components/dateSpan/index.vue'
export { default as Quantity } from './src/components/quantity/index.vue'
export { default as TimeWheels } from './src/components/timePicker/timeWheels.vue'
export { default as Tablefix, type TableColumn } from './src/components/tablefix/index.vue'
export { ULMUIPlugin } from './src/plugin'
export { findAddress, findPlace, loadAMap, setMapStandIn, type Position } from './src/shared/aMap'
export { acceptNumber } from './src/shared/acceptNumber'
export { datePair, isReversed, spanProblem } from './src/shared/datePair'
export type { MapMarker } from './src/shared/mapMarker'
export { default as MapView, type MapBounds } from './src/shared/mapView.vue'
export { default as BarChart, type Bar } from './src/shared/barChart.vue'
export { default as ChartBox, type ChartOption } from './src/shared/chartBox.vue'
export { ask, tell, type Question } from './src/shared/ask'
export { pagedList } from './src/shared/pagedList'
export type { PageAsked, PageReader, PageRequest, PageRows } from './src/shared/pageSource'
export { default as PagedView } from './src/shared/pagedView.vue'
export { pendingPhotos } from './src/shared/pendingPhotos'
export { previewRows } from './src/shared/previewRows'
export { default as QrCode } from './src/shared/qrCode.vue'
export { sendOnce } from './src/shared/sendOnce'
export { sortable, type SortableOptions } from './src/shared/sortable'
export {
  featureShown,
  flagExtra,
  flagOn,
  flagValue,
  type TenantFlagEntry,
  type TenantFlagMap,
} from './src/shared/tenantFlag'
export { default as WorkingTime } from './src/shared/workingTime.vue'
export { findField, flattenUnits, joinTemplates } from './src/template/fields'
export type * from './src/types'
export { TemplateFieldType } from './src/types'
export { Utils, type SubmitOptions } from './src/utils'
export { hiddenNames } from './src/utils/relations'
