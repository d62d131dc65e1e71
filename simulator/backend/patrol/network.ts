/*
 * Builds a gas network around the middle of the town by arithmetic alone, so the same town gives
 * the same network. Pipes run along the rows of a street grid, with a node at either end and a
 * valve or bend between; regulators, wells and posts are strewn around the centre. makeNetwork
 * joins both parts and offers lookup by id.
 */
import { TOWN } from '../../place.ts'

/** A device of the gas network. */
export interface SimDevice {
  id: string
  deviceName: string
  deviceCode: string
  deviceType: number
  deviceTypeDesc: string
  /** What kind of fitting a node is; -1: none, only a bend of the line. */
  nodeType: number
  lon: number
  lat: number
  isFault: number
  /** 1: a special valve. */
  sp: number
  /** 1: measured precisely. */
  fix: number
  address: string
  addressRemark: string
  specification: string
  materialDesc: string
  manufactureTimeFmt: string
  deviceModel: string
}

interface SimPipe extends Omit<SimDevice, 'lon' | 'lat'> {
  nodeDevs: SimDevice[]
  district: string
  pipelineType: number
  pipelineTypeDesc: string
}

export const DEVICE_TYPES: Record<number, string> = {
  0: '管道',
  1: '阀门',
  3: '调压器',
  4: '节点',
  5: '极性保护',
  9: '阀井',
}

const STREETS = ['滨河路', '明湖路', '学院街', '纺织路', '青石巷', '文庙街', '枫林路']

function thing(id: string, deviceType: number, at: number, more: Partial<SimDevice> = {}) {
  // The streets repeat after seven: with at = 8 this is the second one, the name gets number 9 and
  // the address number 8 * 3 + 2 = 26.
  const street = STREETS[at % STREETS.length]
  const type = DEVICE_TYPES[deviceType]
  return {
    id,
    deviceName: `${street}${at + 1}号${type}`,
    deviceCode: `QC-${id}`,
    deviceType,
    deviceTypeDesc: type,
    nodeType: 0,
    isFault: 0,
    sp: 0,
    fix: 0,
    address: `栖川市${street}${at * 3 + 2}号`,
    addressRemark: '人行道内侧',
    specification: 'DN200',
    materialDesc: 'PE100',
    manufactureTimeFmt: '2016-05-20',
    deviceModel: `QX-${100 + at}`,
    ...more,
  }
}

const device = (
  id: string,
  deviceType: number,
  at: number,
  place: number[],
  more: Partial<SimDevice> = {},
) => ({
  ...thing(id, deviceType, at, more),
  lon: Number(place[0].toFixed(6)),
  lat: Number(place[1].toFixed(6)),
})

/** The pipes lie under the streets that the plain map draws. */
const BLOCK = 0.002
/**
 * WEST and SOUTH count whole blocks, not degrees, so crossings fall on multiples of BLOCK. Three
 * blocks to the west and two to the south put the town near the middle of the grid.
 */
const WEST = Math.round(TOWN[0] / BLOCK) - 3
const SOUTH = Math.round(TOWN[1] / BLOCK) - 2
const [COLUMNS, ROWS] = [6, 5]
const crossing = (column: number, row: number) => [(WEST + column) * BLOCK, (SOUTH + row) * BLOCK]

function makePipes(): SimPipe[] {
  // Neighbouring pipes share the node between them as one object: pipe 0 ends at N10 and pipe 1
  // begins there.
  const nodes = new Map<string, SimDevice>()
  const node = (column: number, row: number) => {
    // Column and row are simply joined, which stays unique while both have one digit.
    const id = `N${column}${row}`
    if (!nodes.has(id)) {
      const nodeType = column === 0 || column === COLUMNS ? 1 : 15
      nodes.set(id, device(id, 4, column + row, crossing(column, row), { nodeType }))
    }
    return nodes.get(id)!
  }
  return Array.from({ length: COLUMNS * ROWS }, (_, at) => {
    // Counts along a row first: pipe 8 lies in column 2 of row 1.
    const [column, row] = [at % COLUMNS, Math.floor(at / COLUMNS)]
    const [lon, lat] = crossing(column, row)
    const middle = [lon + BLOCK / 2, lat]
    // Each third pipe has a valve in its middle, and V15 is the special one; the others have a
    // mere bend there.
    const between =
      at % 3 === 0
        ? device(`V${at}`, 1, at, middle, { sp: at === 15 ? 1 : 0 })
        : device(`B${at}`, 4, at, middle, { nodeType: -1 })
    // The nodes stand from west to east. Pipes 10 and 21 have no district; the others fall into
    // '1' for the first three columns and '2' for the rest.
    return {
      ...thing(`L${at}`, 0, at, { isFault: at === 9 ? 1 : 0, deviceName: `${STREETS[row]}${column + 1}段` }),
      nodeDevs: [node(column, row), between, node(column + 1, row)],
      district: at % 11 === 10 ? '' : column < COLUMNS / 2 ? '1' : '2',
      pipelineType: 3,
      pipelineTypeDesc: '中压管',
    }
  })
}

/** Devices on both sides of the streets around the middle of the town, the nearest first. */
const spread = (prefix: string, count: number, deviceType: number, step: number, turn: number) =>
  Array.from({ length: count }, (_, at) => {
    const angle = at * 2.4 + turn
    // The square root keeps the density about even as the spiral widens. R1 lies about 0.0007
    // degrees from the centre, R25 about 0.0045.
    const away = step * Math.sqrt(at + 0.6)
    const place = [TOWN[0] + away * Math.cos(angle), TOWN[1] + away * Math.sin(angle)]
    return device(`${prefix}${at + 1}`, deviceType, at, place, { fix: at % 4 === 0 ? 1 : 0 })
  })

export function makeNetwork() {
  const pipes = makePipes()
  const regulators = spread('R', 25, 3, 0.0009, 0.8)
  const wells = spread('W', 14, 9, 0.0007, 2.2)
  const posts = spread('P', 6, 5, 0.0012, 4)
  const devices = [...regulators, ...wells, ...posts]
  // A node shared by two pipes turns up twice in the flat list; keying by id leaves it once.
  const fittings = new Map(pipes.flatMap(({ nodeDevs }) => nodeDevs).map((known) => [known.id, known]))
  const all = [...devices, ...fittings.values()]
  return {
    pipes,
    regulators,
    wells,
    posts,
    devices,
    // Also finds the nodes, valves and bends on pipes, which are not in devices. The id may be a
    // number or a text; an unknown one gives undefined.
    deviceOf: (id: unknown) => all.find((known) => known.id === String(id)),
    pipeOf: (id: unknown) => pipes.find((known) => known.id === String(id)),
  }
}
