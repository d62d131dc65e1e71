import { ULMStorage } from '#framework'
import type { Id } from '../record/types'

/** A card that has its gas, while the server doesn't know yet: telling it is all that is left to do. */
export interface WrittenCard {
  id: Id
  feeId: Id
  cardNo: string
}

/** On the phone, since the app may end before the server has been told, and the card must not be written twice. */
const nameOf = (meterId: Id) => `writtenCard${meterId}`

export const keepWritten = (meterId: Id, card: WrittenCard) => ULMStorage.putSavedValue(nameOf(meterId), card)

export const forgetWritten = (meterId: Id) => ULMStorage.removeSavedValue(nameOf(meterId))

export const findWritten = (meterId: Id) =>
  new Promise<WrittenCard | undefined>((resolve) => ULMStorage.getSavedValue(nameOf(meterId), resolve))
