import { toRaw } from 'vue'
import { currentPage, isPage } from './pagestack/screens'
import { batchParallelQueue, batchSerialPromiseQueue, batchSerialQueue } from './queue'
import { unzip, zip } from './zip'

type Fields = Record<string, any>

function isObject(value: unknown): value is Fields {
  return typeof value === 'object' && value !== null && (value as Fields).length === undefined
}

const isAnyObject = (value: unknown): value is Fields => typeof value === 'object' && value !== null

/** Dates, files and other things of the browser's own are values to a copy, not records. */
function isCopyable(value: unknown): value is Fields {
  if (!isAnyObject(value)) return false
  if (Array.isArray(value)) return true
  const prototype = Object.getPrototypeOf(value)
  return !(value instanceof Date || value instanceof Blob) && prototype?.constructor?.name !== 'Promise'
}

function isEmpty(value: unknown) {
  return value === undefined || value === null || (typeof value === 'string' && value.trim() === '')
}

function isEmptyObject(value: unknown = {}) {
  if (value === null) return true
  if (isObject(value)) return Object.keys(value).length === 0
  console.log('参数类型错误，isEmptyObject传参：', value)
  return false
}

function trim(text: string = '', fallback: string = ''): string {
  const given = String(text)
  if (given !== '' && given !== 'null') return given.trim()
  if (typeof fallback === 'string') return fallback.trim()
  console.log('参数defaultStr类型错误：', fallback)
  return ''
}

function tryGetJson(text: string = ''): any {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

function numberTofixed(value: unknown): number | '' {
  if (typeof value !== 'string' && typeof value !== 'number') {
    console.log('参数类型错误，numberTofixed传参：', value)
    return ''
  }
  if (isEmpty(value)) return ''
  const number = Number(value)
  return Number.isInteger(number) ? number : Number(number.toFixed(2))
}

function copyFields(value: any): any {
  const copy: any = Array.isArray(value) ? [] : {}
  for (const key in value) copy[key] = isCopyable(value[key]) ? copyFields(value[key]) : value[key]
  return copy
}

function deepCopy<T>(value: T = {} as T): T {
  if (isAnyObject(value)) return copyFields(toRaw(value))
  console.log('参数类型错误，deepCopy传参：', value)
  return {} as T
}

function merge(from: any = {}, to: any = {}) {
  if (!isAnyObject(from)) {
    console.log('参数from类型错误：', from)
    from = {}
  }
  if (!isAnyObject(to)) {
    console.log('参数to类型错误：', to)
    to = {}
  }
  for (const key in from) {
    if (key === '__proto__') continue
    if (isCopyable(from[key]) && isAnyObject(to[key])) merge(from[key], to[key])
    else to[key] = from[key]
  }
}

function deepCompare(a: any = {}, b: any = {}): boolean {
  if (Array.isArray(a) && Array.isArray(b)) {
    return a.length === b.length && a.every((element, index) => deepCompare(element, b[index]))
  }
  if (!isObject(b) || !isCopyable(b)) return a === b
  if (!isObject(a)) return false
  return [...new Set([...Object.keys(a), ...Object.keys(b)])].every((key) => deepCompare(a[key], b[key]))
}

function select(record: unknown, names: string[], wanted: boolean, operation: string) {
  if (!isObject(record)) {
    console.log(`参数类型错误，${operation}传参：`, record, ...names)
    return {}
  }
  return Object.fromEntries(Object.entries(record).filter(([key]) => names.includes(key) === wanted))
}

function pluck(list: unknown = [], key: unknown = ''): any[] {
  if (!Array.isArray(list)) {
    console.log('参数array类型错误：', list)
    return []
  }
  if (typeof key !== 'string') {
    console.log('参数key类型错误：', key)
    return []
  }
  return list
    .filter((element) => {
      const fits = isObject(element)
      if (!fits) console.log('参数array[item]类型错误：', element)
      return fits
    })
    .map((element) => element[key])
}

function indexValueOf(item: any = '', list: any[] = [], key: string | string[] = ''): number {
  if (!Array.isArray(list)) return -1
  if (!isObject(item)) return list.indexOf(item)
  const names = ([] as string[]).concat(key)
  return list.findIndex((element) => isObject(element) && names.every((name) => element[name] === item[name]))
}

function getUUID() {
  const digits = Array.from(crypto.getRandomValues(new Uint8Array(32)), (byte) => byte % 16)
  digits[12] = 4
  digits[16] = 8 + (digits[16] % 4)
  const text = digits.map((digit) => digit.toString(16)).join('')
  return `${text.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-')}-${Date.now()}`
}

/** A query ends at the first "#" after its "?"; one that stands inside the fragment is read as well. */
function getPramVal(name: unknown = '', address: unknown = window.location.href): string | null {
  if (typeof name !== 'string') {
    console.log('参数name类型错误：', name)
    return null
  }
  if (typeof address !== 'string') {
    console.log('参数url类型错误：', address)
    address = window.location.href
  }
  const query = /\?([^#]*)/.exec(address as string)?.[1] ?? ''
  for (const item of query.split('&')) {
    const at = item.indexOf('=')
    if (at < 0 || item.slice(0, at).toLowerCase() !== name.toLowerCase()) continue
    const value = item.slice(at + 1)
    try {
      return decodeURI(value)
    } catch {
      return value
    }
  }
  return null
}

function copyToPageData(data: any = {}, target: any = {}) {
  if (isEmpty(data) || isEmpty(target)) return
  if (!isObject(data)) return console.log('参数data类型错误：', data)
  if (!isObject(target)) return console.log('参数target类型错误：', target)
  for (const key of Object.keys(data)) target[key] = data[key]
}

/**
 * A copy that the on-device database and JSON can take: no reactive wrapping at any depth, no functions; dates
 * and files as they are, null stays null.
 */
export function toPlain<T>(value: T): T {
  const raw: any = toRaw(value)
  if (!isCopyable(raw)) return raw
  if (Array.isArray(raw)) return raw.map((element) => toPlain(element)) as T
  const copy: Fields = {}
  for (const key of Object.keys(raw)) {
    if (typeof raw[key] !== 'function') copy[key] = toPlain(raw[key])
  }
  return copy as T
}

/** General operations. Bad arguments are told to the console and answered with a fallback, never raised. */
export const ULMBase = {
  isEmpty,
  isEmptyObject,
  isObject,
  isFunction: (value: unknown): value is (...args: any[]) => any => typeof value === 'function',
  trim,
  tryGetJson,
  numberTofixed,
  deepCopy,
  merge,
  deepCompare,
  pick: (record: unknown, ...names: string[]): Fields => select(record, names, true, 'pick'),
  omit: (record: unknown, ...names: string[]): Fields => select(record, names, false, 'omit'),
  pluck,
  indexValueOf,
  getUUID,
  getPramVal,
  isPage,
  currentPage,
  copyToPageData,
  batchSerialQueue,
  batchParallelQueue,
  batchSerialPromiseQueue,
  zip,
  unzip,
}
