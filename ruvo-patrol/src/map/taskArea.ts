/*
 * Draws the area of a task on the map: type 1 is looked up as a district by its name, others use
 * their own coordinates, and without these nothing is drawn.
 */
import type { TaskArea } from '../record/types'
import type { MapController } from './controller'

/**
 * "120.1,30.2&120.3,30.4" becomes [[120.1, 30.2], [120.3, 30.4]].
 */
const polygonOf = (coordinates: string) => coordinates.split('&').map((place) => place.split(',').map(Number))

export async function drawTaskArea(controller: MapController, area?: TaskArea | null) {
  if (!area) return
  const { AMap, map } = controller
  const { areaType, areaName, coordinates, areaColor: fillColor, borderColor: strokeColor } = area
  const paths =
    Number(areaType) === 1
      ? await controller.districtSearch(areaName ?? '')
      : coordinates
        ? [polygonOf(coordinates)]
        : []
  for (const path of paths)
    map.add(
      new AMap.Polygon({ path, fillColor, fillOpacity: 0.3, strokeColor, strokeWeight: 2, bubble: true }),
    )
}
