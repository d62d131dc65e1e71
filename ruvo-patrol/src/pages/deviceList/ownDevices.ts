import type { MapFilter } from '../../record/mapFilter'
import { isBend, isPipeline, type NetworkDevice, type Pipeline } from '../../record/network'
import type { Id, PatrolRecord } from '../../record/types'

export type ListedDevice = NetworkDevice

/**
 * The devices that a task names, as its map's filter shows them; of a pipeline those that stand on it. No types: the
 * map doesn't know them, and shows all.
 */
export function ownDevices(
  things: (NetworkDevice | Pipeline)[],
  records: PatrolRecord[],
  { state, types }: Pick<MapFilter, 'state'> & { types: number[] },
): ListedDevice[] {
  const statusOf = new Map<Id, number>(records.map(({ deviceId, status }) => [deviceId!, Number(status)]))
  return things.flatMap((thing) => {
    if (isPipeline(thing)) return (thing.nodeDevs ?? []).filter((node) => !isBend(node))
    const isDone = (statusOf.get(thing.id) ?? 1) > 2
    const isOfType = !types.length || types.includes(Number(thing.deviceType))
    return isOfType && (state === '' || isDone === (state === 1)) ? [thing] : []
  })
}
