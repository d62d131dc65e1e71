/*
 * Asks the user what happens to the answers when the form is left.
 */
import { ask, choose } from '#ui'
import { h } from 'vue'

/** Leaving with questions unanswered gives up the others too. */
export const askWhetherToLose = (titles: string[]) =>
  ask({
    message: () =>
      h('div', [
        h('p', { style: 'margin: 0' }, `请检查（${titles.join('、')}）内必填项`),
        h('p', { style: 'margin: 0' }, [h('b', '直接返回'), '将', h('b', '清空'), '该页面所有暂存数据']),
      ]),
    confirmButtonText: '直接返回',
    cancelButtonText: '留在本页',
  })

/**
 * Passes an undefined choice on as undefined, so that a caller can tell it from 'lose', the answer
 * for giving the data up.
 */
export async function askWhetherToKeep() {
  const isKept = await choose({
    message: '数据是否暂存提交？',
    confirmButtonText: '暂存提交',
    cancelButtonText: '直接返回',
  })
  return isKept === undefined ? undefined : isKept ? 'keep' : 'lose'
}
