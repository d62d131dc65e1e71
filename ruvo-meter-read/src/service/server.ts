import { serverOf } from '#framework'
import { PREFIX } from '../state'

/** Asks the meter-reading server. */
export const call = serverOf(PREFIX, '/meterread/mobile')
