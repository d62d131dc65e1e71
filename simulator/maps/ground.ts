import type { View } from './view'

const plan = { ground: '#eef1f4', park: '#dcebdd', block: '#e3e7ec', street: '#fff' }
const fromAbove = { ground: '#52604f', park: '#3d5a3b', block: '#767b74', street: '#8f9389' }

/** Distance of the streets in degrees; every fourth is a main street. */
const BLOCK = 0.002

/** A number between 0 and 1 that belongs to a place, so that the same streets come back. */
function chance(a: number, b: number) {
  const value = Math.sin(a * 127.1 + b * 311.7) * 43758.5453
  return value - Math.floor(value)
}

/** Draws a town of grey streets, some parks and a river: enough to see where one is and that the map moves. */
export function drawGround(canvas: HTMLCanvasElement, view: View, isSatellite = false) {
  const { width, height, zoom, toPlace, toScreen } = view
  const colours = isSatellite ? fromAbove : plan
  const ratio = window.devicePixelRatio || 1
  canvas.width = width * ratio
  canvas.height = height * ratio
  const pen = canvas.getContext('2d')!
  pen.scale(ratio, ratio)
  pen.fillStyle = colours.ground
  pen.fillRect(0, 0, width, height)

  const [west, north] = toPlace({ x: 0, y: 0 })
  const [east, south] = toPlace({ x: width, y: height })
  const step = BLOCK * 2 ** Math.max(0, 15 - Math.floor(zoom))
  const at = (lng: number, lat: number) => toScreen([lng, lat])
  const columns = [Math.floor(west / step), Math.ceil(east / step)]
  const rows = [Math.floor(south / step), Math.ceil(north / step)]

  for (let column = columns[0]; column <= columns[1]; column++) {
    for (let row = rows[0]; row <= rows[1]; row++) {
      const luck = chance(column, row)
      if (luck > 0.16) continue
      const from = at(column * step, (row + 1) * step)
      const to = at((column + 1) * step, row * step)
      pen.fillStyle = luck < 0.1 ? colours.park : colours.block
      pen.fillRect(from.x, from.y, to.x - from.x, to.y - from.y)
    }
  }

  const street = (main: boolean, from: { x: number; y: number }, to: { x: number; y: number }) => {
    pen.strokeStyle = colours.street
    pen.lineWidth = main ? 9 : 4
    pen.beginPath()
    pen.moveTo(from.x, from.y)
    pen.lineTo(to.x, to.y)
    pen.stroke()
  }
  for (let column = columns[0]; column <= columns[1]; column++) {
    street(column % 4 === 0, at(column * step, north), at(column * step, south))
  }
  for (let row = rows[0]; row <= rows[1]; row++) {
    street(row % 4 === 0, at(west, row * step), at(east, row * step))
  }
}
