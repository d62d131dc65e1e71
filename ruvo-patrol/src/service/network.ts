/*
 * Fetches the devices and pipes of an area, and the user's way. A question carries its address,
 * its parameters and the wanted lists; `networkWithin` adds the bounds, asks the server, unzips
 * the text and parses it into one flat array.
 */
import { askServer, ULMBase } from '#framework'
import type { NetworkDevice, Pipeline } from '../record/network'
import { listOf } from './server'

/** What is wanted of the network. */
export interface AreaQuestion {
  url: string
  params: Record<string, any>
  /** The lists of the answer that are wanted. */
  lists: ('devList' | 'pipeList')[]
}

const PATH = '/patrolIssue/app/issueAndDev'

export const wholeNetwork: AreaQuestion = {
  url: `${PATH}PipeCompList`,
  params: { isSingle: 1, isFault: '0' },
  lists: ['devList', 'pipeList'],
}
export const pipesOnly: AreaQuestion = {
  url: `${PATH}PipeCompList`,
  params: { isFault: '0' },
  lists: ['pipeList'],
}
export const devicesOfTypes = (types: number[]): AreaQuestion => ({
  url: `${PATH}CompList`,
  params: { isFault: '0', devType: types.join(' ') },
  lists: ['devList'],
})

export async function networkWithin(bounds: object, { url, params, lists }: AreaQuestion) {
  // The bounds are spread last, so they win over a parameter of the same name.
  const { result } = await askServer<string>({ url, params: { ...params, ...bounds }, timeout: 30_000 })
  const answer = JSON.parse(await ULMBase.unzip(result))
  // Rows follow the order of `lists`, so devices come before pipes for `wholeNetwork`; a missing
  // list adds nothing.
  return lists.flatMap((list): (NetworkDevice | Pipeline)[] => answer[list] ?? [])
}

/** The way that the user has gone today. */
export const wayGone = () => listOf<{ lon: number; lat: number }>('/patrolIssue/app/trailInfo', {}, 'post')
