/*
 * Answers a place search from the sample places, handing over all matches as page 1.
 */
import { answerLater, type Answer } from './answerLater'
import { findPlaces } from './samplePlaces'

export class PlaceSearch {
  search(text: string, done: Answer) {
    const pois = findPlaces(text)
    answerLater(done, true, { poiList: { pois, count: pois.length, pageIndex: 1, pageSize: 10 } })
  }
}
