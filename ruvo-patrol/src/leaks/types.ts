import type { TemplateOption } from '#ui'
import type { FactRow } from '../components/factRows.vue'
import type { Id, TemplateItem } from '../types'

/** A length of pipe that was searched for leaks, and what an analysis says of it. */
export interface DetectedPipe {
  [fact: string]: any
  id: Id
  pipeName: string
  detectTypeDesc: string
  detectionStartPoint: string
  detectionEndPoint: string
  /** Of an analysis 1 under way; of all 3 passed, 4 not passed. */
  auditStatus: number
  /** 1: it leaks. */
  leakStatus?: number
}

export interface DetectionDetail {
  leakDetection: DetectedPipe
  /** What was found at each point. */
  detectionPointList?: TemplateItem[][]
  /** What is asked at a new point. */
  template?: TemplateItem[]
}

export const detectTypes: TemplateOption[] = ['检测孔', '活结', '相邻管沟', '地裂缝', '出地套管'].map(
  (label, at) => ({ label, value: String(at + 1) }),
)

export const pipeRows: FactRow[] = [
  ['检测长度', 'detectionLength'],
  ['压力', 'pressure'],
  ['管径', 'pipeDiameter'],
  ['检测方法', 'detectionMethod'],
]

export const UNDER_WAY = 1
