/** Business parts that two products need: the kit knows no product, and products never import each other. */
export { blacklist, blackReasons } from './src/customer/blacklist'
export { default as CustomerCard } from './src/customer/customerCard.vue'
export { default as CustomerCells } from './src/customer/customerCells.vue'
export { materialText, noteMaterialCheck, wantsMaterialCheck, type Material } from './src/customer/materials'
export { nameAndNumber } from './src/customer/nameAndNumber'
export { default as PullBlack } from './src/customer/pullBlack.vue'
export { offersSparePhone, showSparePhone } from './src/customer/sparePhone'
export { default as BDmap } from './src/bdmap/index.vue'
export { openMapApp } from './src/bdmap/openMapApp'
export {
  offerCollection,
  returnCollection,
  sendCollection,
  takeCollection,
  takeOffered,
  type CollectionRecord,
  type CollectionRequirement,
} from './src/handOff/householdFacts'
export { putSignature, REFUSED, SIGNED_IN, takeSignature } from './src/handOff/signature'
export { auditPreview, blockIcons } from './src/inspections/finishedRecord'
export type { FinishedRecord, PreviewBlock, RecordView } from './src/inspections/types'
export { acceptAmount } from './src/payment/acceptAmount'
export { default as PayAmount } from './src/payment/payAmount.vue'
export { default as PayOrder, type OrderService } from './src/payment/payOrder.vue'
export { unsettledOrders } from './src/payment/unsettled'
export { default as PayMethodCell } from './src/payment/payMethodCell.vue'
export {
  billTypes,
  CASH,
  chargeTypes,
  payIcon,
  payMethod,
  payMethods,
  type PayMethod,
} from './src/payment/payTypes'
export { Locating, markText, takePosition, withPlace, type PhotoPlace } from './src/photoMark'
export { needUser } from './src/user/needUser'
export type { TenantInfo, UserInfo } from './src/user/types'
export { addSysUserId, getUserInfo } from './src/user/userInfo'
export { default as TilePanel, type Tile } from './src/components/tilePanel.vue'
export { default as CustomerHistory } from './src/components/customerHistory.vue'
export { default as FactRows, type Fact } from './src/components/factRows.vue'
export { default as LoadedView } from './src/components/loadedView.vue'
export { default as LookUp } from './src/components/lookUp.vue'
export { default as RecordTable } from './src/components/recordTable.vue'
export { default as TaskCard } from './src/components/taskCard.vue'
export { default as LastInspections } from './src/inspections/lastInspections.vue'
export { default as RecordBlocks } from './src/inspections/recordBlocks.vue'
export { default as BillCard } from './src/cart/billCard.vue'
export { default as CartBar } from './src/cart/cartBar.vue'
export { default as LineList } from './src/cart/lineList.vue'
export { default as StuffRow } from './src/cart/stuffRow.vue'
export { amountOf, cartTotal, quantityIn, setQuantity, type CartLine } from './src/cart/cart'
export { productCode } from './src/productCode'
export { productSettings, setProductSettings, type ProductSettings } from './src/settings'
export { default as FunctionRow } from './src/record/functionRow.vue'
export { default as TagsDialog } from './src/record/tagsDialog.vue'
export { default as QuestionSection } from './src/questions/section.vue'
export { emptyAnswer, isWorthOpening, joinKey, mainAnswer, splitKey } from './src/questions/answers'
export { addInstances, addItem, addQuestions, emptyModel, storedAnswers } from './src/questions/build'
export {
  answerField,
  anyAnswer,
  atLeast,
  isChoice,
  PHOTOS,
  photosField,
  questionNode,
  showWhile,
  SWITCH_OPTIONS,
  takesTyped,
  TIMES,
  type QuestionNode,
} from './src/questions/fields'
export { controllingAnswers, followAnswers, setHidden } from './src/questions/following'
export { addRepetition, removeRepetition, renewed, takeAnswers } from './src/questions/repetitions'
export type {
  CollectionGroup,
  CollectionItem,
  GroupInstance,
  ItemEntry,
  RecordItemModel,
} from './src/questions/types'
