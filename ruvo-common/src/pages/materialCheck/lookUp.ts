import type { MaterialRecord } from '../../components/material/material'

/** How a code that was looked up stands with the customer. */
type LookUpState = 'none' | 'looking' | 'known' | 'new' | 'unknown' | 'failed' | 'taken'

export interface Found {
  state: LookUpState
  /** The customer's own entry for this material. */
  entry?: MaterialRecord
}

/** A material to replace another one must not be the customer's already. */
export function judge(
  material: MaterialRecord | undefined,
  list: MaterialRecord[],
  isRebinding: boolean,
): Found {
  if (!material) return { state: 'unknown' }
  const entry = list.find(({ materialQRCode }) => materialQRCode === material.materialQRCode)
  if (!entry) return { state: 'new' }
  return { state: isRebinding ? 'taken' : 'known', entry }
}

const BIND = '无该物料，点击“直接绑定”为用户绑定该物料'

/** What the user is told, while checking and while rebinding. */
export const tips: Partial<Record<LookUpState, [checking: string, rebinding: string]>> = {
  known: ['有此物料，点击“查验成功”完成查验结果录入', ''],
  new: [BIND, ''],
  unknown: [BIND, ''],
  failed: ['未查询到数据', ''],
  taken: ['', '已绑定过该物料，请勿重复操作'],
}
