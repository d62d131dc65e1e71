export { default as App } from './src/base/App/index.vue'
export { ULMBaseUI, type PhotoSource } from './src/baseUI'
export { default as DateSpan } from './src/components/dateSpan/index.vue'
export { default as ProcessNodes, type ProcessNode } from './src/components/processNodes/index.vue'
export { default as Quantity } from './src/components/quantity/index.vue'
export { default as RecordWithParts } from './src/components/subRecords/recordWithParts.vue'
export { default as SubRecords } from './src/components/subRecords/index.vue'
export type { SubRecordSource, SubRecordType, TemplateGroup } from './src/components/subRecords/types'
export { default as SubRecordsView, type SubRecordEntry } from './src/components/subRecords/view.vue'
export { default as TimeWheels } from './src/components/timePicker/timeWheels.vue'
export { default as Tablefix, type TableColumn } from './src/components/tablefix/index.vue'
export { ULMUIPlugin } from './src/plugin'
export {
  findAddress,
  findPlace,
  loadAMap,
  setMapStandIn,
  type AMapLibrary,
  type Position,
} from './src/shared/aMap'
export { acceptNumber } from './src/shared/acceptNumber'
export { cleanHtml } from './src/shared/cleanHtml'
export { datePair, isReversed, spanProblem } from './src/shared/datePair'
export type { MapMarker } from './src/shared/mapMarker'
export { default as BarButton } from './src/shared/barButton.vue'
export { default as MapView, type MapBounds } from './src/shared/mapView.vue'
export { default as BarChart, type Bar } from './src/shared/barChart.vue'
export { default as ChartBox, type ChartOption } from './src/shared/chartBox.vue'
export { runEach, tellCounts, type RunCounts } from './src/shared/batchRun'
export { DraftState, draftStateText, runDrafts } from './src/shared/draftRun'
export { downloadState, runDownloads, type DownloadSteps } from './src/shared/planDownload'
export { default as RunFooter } from './src/shared/runFooter.vue'
export { ask, choose, tell, type Question } from './src/shared/ask'
export { showFirstFault } from './src/shared/firstFault'
export { default as LoadState } from './src/shared/loadState.vue'
export { onFirstUse } from './src/shared/onFirstUse'
export { default as OptionPicker, type Choice } from './src/shared/optionPicker.vue'
export { pagedList } from './src/shared/pagedList'
export type { PageAsked, PageReader, PageRequest, PageRows } from './src/shared/pageSource'
export { default as PagedView } from './src/shared/pagedView.vue'
export { pendingPhotos } from './src/shared/pendingPhotos'
export { default as FormGroups } from './src/shared/formGroups.vue'
export { default as OptionLabels } from './src/shared/optionLabels.vue'
export { readyToSend } from './src/shared/readyToSend'
export { previewRows } from './src/shared/previewRows'
export { default as QrCode } from './src/shared/qrCode.vue'
export { default as ListSearch } from './src/shared/listSearch.vue'
export { default as SearchPanel } from './src/shared/searchPanel.vue'
export { sendOnce } from './src/shared/sendOnce'
export { default as SidePopup } from './src/shared/sidePopup.vue'
export { showPictures } from './src/shared/showPictures'
export { sortable, type SortableOptions } from './src/shared/sortable'
export {
  featureShown,
  flagExtra,
  flagOn,
  flagValue,
  type TenantFlagEntry,
  type TenantFlagMap,
} from './src/shared/tenantFlag'
export { default as TitleActions, type TitleAction } from './src/shared/titleActions.vue'
export { default as WorkingTime } from './src/shared/workingTime.vue'
export { findField, flattenUnits, joinTemplates } from './src/template/fields'
export { formFault, type FormFault } from './src/template/formFault'
export type * from './src/types'
export { TemplateFieldType } from './src/types'
export { Utils, type SubmitOptions } from './src/utils'
export { hiddenNames } from './src/utils/relations'
