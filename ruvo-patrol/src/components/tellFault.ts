import { toast } from '#framework'
import { showFirstFault } from '#ui'

/** Says that a form can't go out as it is, and shows where. */
export function tellFault(form: HTMLElement, message = '请输入正确的内容') {
  toast.fail(message)
  showFirstFault(form)
}
