/*
 * Checks that hiding questions gives the same result whether answers change step by step or the
 * form is built anew. `open` builds a model from stored answers, and its `change` plays an edit
 * through `followAnswers`. Both report which of the two questions that can be hidden are away.
 */
import { expect, test } from 'vitest'
import { joinKey } from './answers'
import { addInstances, addQuestions, emptyModel } from './build'
import { answerField, questionNode } from './fields'
import { controllingAnswers, followAnswers } from './following'
import type { CollectionItem } from './types'

const item = (collectionId: string, hiddenRelatedCollectIds?: Record<string, string>): CollectionItem => ({
  collectionId,
  collectionName: collectionId,
  editType: 1,
  hiddenRelatedCollectIds,
})

/**
 * Two questions take `brand` away but only one takes `age`, so the overlap can be told from the
 * plain case.
 */
const group = {
  collectionId: 'stove',
  collectionName: '灶具',
  childNodeList: [
    item('kind', { none: 'brand,age' }),
    item('state', { sealed: 'brand' }),
    item('brand'),
    item('age'),
  ],
}

const open = (answers: Record<string, string>) => {
  const model = emptyModel()
  const rows = Object.entries(answers).map(([collectionId, collectionValue]) => ({
    collectionId,
    collectionValue,
  }))
  const describe = (one: CollectionItem) => ({ dataSource: [answerField(questionNode(one))] })
  const { entries, numbers } = addQuestions(model, group, rows, describe)
  addInstances(model, { key: 'stove', title: '灶具' }, entries, numbers)
  const away = () => ['brand', 'age'].filter((id) => model.value[joinKey(id, 0)].hidden)
  const change = (id: string, answer: string) => {
    // Must be taken before the edit: `followAnswers` finds what changed by comparing the two
    // snapshots.
    const before = controllingAnswers(model)
    model.value[joinKey(id, 0)][id] = answer
    followAnswers(model, controllingAnswers(model), before)
    return away()
  }
  return { away, change }
}

test('a question that two answers take away comes back with the second one, as when the form is opened again', () => {
  const { away, change } = open({ kind: 'none', state: 'sealed' })
  expect(away()).toEqual(['brand', 'age'])
  // "gas" takes nothing away, so `age` comes back; `brand` stays away because `state` is still
  // "sealed".
  expect(change('kind', 'gas')).toEqual(['brand'])
  expect(open({ kind: 'gas', state: 'sealed' }).away()).toEqual(['brand'])
  expect(change('state', 'open')).toEqual([])
})
