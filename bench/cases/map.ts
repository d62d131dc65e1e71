/*
 * Measures the patrol map with 5,000 devices on the simulator's plain map, against markers that
 * are put on a bare layer directly. The first figure is the time that showing all the devices
 * holds up the caller, the second the cost of one changed device on a full map. Both drawings have
 * a map of their own, so neither sees the other's markers.
 */
import { Drawing, type Mark } from '../../ruvo-patrol/src/map/drawing'
import { devicePicture } from '../../ruvo-patrol/src/map/pictures'
import { plainMap } from '../../simulator/maps'
import { timeInTurns, type BenchCase } from '../figure'

const COUNT = 5000
const CENTER: [number, number] = [120, 30.28]

function newMap() {
  const container = document.body.appendChild(document.createElement('div'))
  container.style.cssText = 'position: relative; width: 375px; height: 600px'
  return new plainMap.Map(container, { center: CENTER, zoom: 15 })
}

/**
 * Lays the devices out as a grid of 100 columns and 50 rows around the centre. Device 250 is in
 * column 50 and row 2, so it lies at 120 and 30.2685.
 */
const devices = Array.from({ length: COUNT }, (_, at): Mark<{ id: number }> => ({
  key: `6:${at}`,
  place: [CENTER[0] + ((at % 100) - 50) / 4000, CENTER[1] + (Math.floor(at / 100) - 25) / 2000],
  image: devicePicture({ deviceType: 3 }),
  text: `调压箱${at}(未执行)`,
  colour: '#d6322d',
  data: { id: at },
}))

const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve))

/** A task with thousands of devices: how long the screen stands still, and what one changed device costs. */
const map: BenchCase = async () => {
  const tap = () => {}
  const full = new Drawing(plainMap, newMap(), tap)
  const bare = newMap()
  const layer = new plainMap.LabelsLayer({})
  bare.add(layer)
  const drawBare = ({ place, image, text, colour, data }: (typeof devices)[number]) => {
    const marker = new plainMap.LabelMarker({
      position: place,
      icon: { image, size: [22, 22] },
      text: { content: text, style: { fillColor: colour } },
      extData: data,
    })
    layer.add(marker)
  }

  const begin = async () => full.show(devices)
  // Empties both maps, so that each turn begins with nothing drawn.
  const empty = async () => {
    full.show([])
    layer.clear()
  }
  // The yardstick draws only 200 devices, while the app is given all 5,000.
  const slice = async () => devices.slice(0, 200).forEach(drawBare)
  const [ours, , yardstick] = await timeInTurns(9, begin, empty, slice, empty)

  full.show(devices)
  // Lets 25 frames pass, one for every 200 devices, before changes are timed.
  for (let frame = 0; frame < COUNT / 200; frame++) await nextFrame()
  // Two full rows from the middle of the grid.
  const near = devices.slice(2400, 2600)
  // The round goes into the text, so that every turn brings a text that differs from the one
  // before.
  const change = async (round: number) =>
    near.forEach((device) => full.put({ ...device, text: `${device.text}${round}` }))
  const drawOne = async () => near.forEach(drawBare)
  const [changed, , drawn] = await timeInTurns(9, change, async () => layer.clear(), drawOne)

  return [
    { what: `a task's map standing still for ${COUNT} devices`, unit: 'ms', ours, yardstick, maxRatio: 3 },
    {
      what: `one changed device among ${COUNT} on a task's map`,
      unit: 'ms',
      ours: changed / near.length,
      yardstick: drawn / near.length,
      maxRatio: 3,
    },
  ]
}

export default map
