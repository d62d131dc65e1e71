/*
 * Suggests the sample places that fit a text, or answers "no_data" if none does.
 */
import { answerLater, type Answer } from './answerLater'
import { findPlaces } from './samplePlaces'

export class Autocomplete {
  search(text: string, done: Answer) {
    const tips = findPlaces(text)
    answerLater(done, tips.length > 0, { tips, count: tips.length })
  }
}
