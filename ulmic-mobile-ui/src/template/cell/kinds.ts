import type { Component } from 'vue'
import { TemplateFieldType as Type } from '../../types'
import ChoicePart from './choicePart.vue'
import InputPart from './inputPart.vue'
import MediaPart from './mediaPart.vue'
import SpecialPart from './specialPart.vue'

interface Kind {
  /** Draws everything but the label. */
  part: Component
  /**
   * "input" and "line": the label stands beside the part; "stacked": above it; "titled": the part shows the label
   * itself; "plain": there is none; "bare": nor is there any space around.
   */
  layout: 'input' | 'line' | 'stacked' | 'titled' | 'plain' | 'bare'
}

const input: Kind = { part: InputPart, layout: 'input' }
/** A tap on the cell opens a picker. */
const picker: Kind = { part: ChoicePart, layout: 'line' }
const group: Kind = { part: ChoicePart, layout: 'stacked' }
const mediaLine: Kind = { part: MediaPart, layout: 'line' }
const mediaList: Kind = { part: MediaPart, layout: 'titled' }
const line: Kind = { part: SpecialPart, layout: 'line' }
const table: Kind = { part: SpecialPart, layout: 'stacked' }
const plain: Kind = { part: SpecialPart, layout: 'plain' }
const bare: Kind = { part: SpecialPart, layout: 'bare' }

const kinds = new Map<number, Kind>([
  [Type.numberField, input],
  [Type.textField, input],
  [Type.pickerField, picker],
  [Type.checkboxField, group],
  [Type.radioField, group],
  [Type.textareaField, input],
  [Type.timeField, picker],
  [Type.photoField, mediaList],
  [Type.multiPickerField, picker],
  [Type.cascadeField, picker],
  [Type.searchField, input],
  [Type.scanField, input],
  [Type.clickField, line],
  [Type.signatureField, mediaLine],
  [Type.phoneField, input],
  [Type.switchField, line],
  [Type.searchPickerField, picker],
  [Type.customField, plain],
  [Type.rawClickField, line],
  [Type.dividerField, bare],
  [Type.cardFormField, bare],
  [Type.nfcField, input],
  [Type.recordField, mediaLine],
  [Type.addressField, input],
  [Type.annexField, mediaList],
  [Type.htmlField, plain],
  [Type.branchCascadeField, picker],
  [Type.queryField, input],
  [Type.subTableField, table],
])

/** Types without a cell, and a type given as a text, have none. */
export const kindOf = (type: number): Kind | undefined => kinds.get(type)

export const opensPicker = (type: number) => kinds.get(type) === picker
export const isTyped = (type: number) => kinds.get(type) === input
