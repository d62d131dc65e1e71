import type { DetectionDetail, Id } from '../record/types'
import { resultOf } from './server'

/** A searched pipe; with `isAnalysis` also what was found at its points. */
export const detectionDetail = (id: Id, isAnalysis = true) =>
  resultOf<DetectionDetail>(
    isAnalysis ? '/app/ethaneAnalysis/detail' : '/app/leakDetection/detectionDetail',
    { id },
    'post',
  )
