/** Types of the dictionaries that a form needs, in the order of the question: offline only the same one is answered. */
export const RECORD_DICT_TYPES = [31, 34, 37, 21, 46, 13, 52]
export const USER_DICT_TYPES = [3, 13, 2, 6, 47, 50]

/** Kind of a plan whose finished inspections are samples. */
export const SAMPLING_PLAN = 20

/** Order of a list of households: what it goes by, "|", and whether it goes down. */
export const sortTypeList = [
  { text: '默认排序', value: '' },
  { text: '地址(升序)', value: '0|false' },
  { text: '地址(倒序)', value: '0|true' },
  { text: '排序号(升序)', value: '1|false' },
  { text: '排序号(倒序)', value: '1|true' },
  { text: '用户号(升序)', value: '3|false' },
  { text: '用户号(倒序)', value: '3|true' },
]

export const evaluateDataSourceList = [
  { label: '满意', value: '1' },
  { label: '一般', value: '2' },
  { label: '不满意', value: '3' },
]
