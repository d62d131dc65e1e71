import type { Component } from 'vue'
import { TemplateFieldType as Type } from '../../types'
import ChoicePart from './choicePart.vue'
import InputPart from './inputPart.vue'
import MediaPart from './mediaPart.vue'
import SpecialPart from './specialPart.vue'

interface Kind {
  /** Draws what stands beside the label, or under it. */
  part: Component
  /** How label and part share the cell; "bare" and "wide" parts bring their own title, or have none. */
  layout: 'input' | 'line' | 'stacked' | 'wide' | 'bare'
}

const kinds = new Map<number, Kind>()

function add(part: Component, layout: Kind['layout'], ...types: number[]) {
  for (const type of types) kinds.set(type, { part, layout })
}

add(InputPart, 'input', Type.numberField, Type.textField, Type.textareaField, Type.searchField)
add(InputPart, 'input', Type.scanField, Type.phoneField, Type.nfcField, Type.addressField, Type.queryField)
add(ChoicePart, 'line', Type.pickerField, Type.searchPickerField, Type.multiPickerField, Type.timeField)
add(ChoicePart, 'line', Type.cascadeField, Type.branchCascadeField)
add(ChoicePart, 'stacked', Type.checkboxField, Type.radioField)
add(MediaPart, 'line', Type.signatureField, Type.recordField)
add(MediaPart, 'wide', Type.photoField, Type.annexField)
add(SpecialPart, 'line', Type.clickField, Type.rawClickField, Type.switchField)
add(SpecialPart, 'stacked', Type.subTableField)
add(SpecialPart, 'wide', Type.htmlField)
add(SpecialPart, 'bare', Type.customField, Type.dividerField, Type.cardFormField)

/** Types without a cell, and a type given as a text, have none. */
export const kindOf = (type: number): Kind | undefined => kinds.get(type)
