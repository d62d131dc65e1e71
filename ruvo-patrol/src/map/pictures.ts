/** Line drawings on a field of 24 × 24, by the code of a device's type. */
const DEVICES: Record<number, string> = {
  1: 'M5 8l14 8V8L5 16z',
  2: 'M12 5c4 5 5 7 5 9a5 5 0 0 1-10 0c0-2 1-4 5-9z',
  3: 'M6 14a6 6 0 1 1 12 0M12 14l3-4M5 18h14',
  4: 'M12 9a3 3 0 1 0 0 6 3 3 0 0 0 0-6',
  5: 'M13 5l-5 8h4l-1 6 5-8h-4z',
  6: 'M7 8a5 2 0 0 1 10 0v8a5 2 0 0 1-10 0zM7 8a5 2 0 0 0 10 0',
  7: 'M6 18V9l6-4 6 4v9M10 18v-5h4v5',
  8: 'M4 12h5M15 12h5M9 12a3 3 0 1 1 6 0 3 3 0 0 1-6 0',
  9: 'M6 6h12v12H6zM9 9l6 6V9l-6 6z',
  10: 'M5 18v-7l5 3v-3l5 3V6h3v12z',
  11: 'M12 7a5 5 0 1 0 0 10 5 5 0 0 0 0-10M12 7h7M12 12l3 3',
  12: 'M12 5l7 5v8H5v-8zM12 11c3 3 2 5 0 5s-3-2 0-5',
  13: 'M12 6a6 6 0 1 0 0 12 6 6 0 0 0 0-12M9 10h6M12 10v4',
  14: 'M9 18V9a3 3 0 0 1 6 0v9M7 18h10M7 12h10',
  15: 'M5 8l14 8V8L5 16z',
  16: 'M5 7h14v10H5zM9 12a3 3 0 1 0 6 0 3 3 0 0 0-6 0',
  17: 'M5 10q2-2 4 0t4 0 4 0 2-1M5 15q2-2 4 0t4 0 4 0 2-1',
  18: 'M10 5v14M14 5v14M7 9h10M7 15h10',
}

/** The same for the fittings on a pipe, by the kind of node. */
const NODES: Record<number, string> = {
  1: 'M5 10h14M12 10v8',
  2: 'M5 12h9M14 7v10M17 7v10',
  3: 'M5 12h5M14 12h5M10 7v10M14 7v10',
  4: 'M7 5v6a6 6 0 0 0 6 6h6',
  5: 'M5 7l14 3v4L5 17z',
  6: 'M5 10h14M5 14h14',
  7: 'M5 12h5M10 8h4v8h-4zM14 12h5',
  8: 'M5 8c5 0 4 8 9 8h5M16 13l3 3-3 3',
  9: 'M10 5h4M11 5v5l-4 8h10l-4-8V5',
  10: 'M6 15a6 6 0 1 1 12 0M12 15l-2-4',
  11: 'M4 12h4M16 12h4M8 8h8v8H8z',
  12: 'M5 9h9a3 3 0 0 1 0 6H5',
  13: 'M4 12h3l1-4 2 8 2-8 2 8 2-8 1 4h3',
  14: 'M5 10h14M12 10v8M9 6h6',
  15: 'M5 12h14M12 5v14',
}

/**
 * Encoding is needed because the colours contain "#", which would otherwise end the data address
 * and cut the picture off. Contents are drawn in 24 units and come out 48 pixels wide.
 */
const drawing = (content: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="48" height="48" viewBox="0 0 24 24" fill="none" ` +
      `stroke-linecap="round" stroke-linejoin="round">${content}</svg>`,
  )}`

/**
 * Fills the upper right corner exactly: 20.5 plus the radius 3 plus half a stroke of 1 makes 24,
 * the edge of the field.
 */
const PRECISE = '<circle cx="20.5" cy="3.5" r="3" fill="#1a8f57" stroke="#fff"/>'

/**
 * The drawing is shrunk to 24 × .8 = 19.2 units and moved by 2.4, which leaves 2.4 on both sides,
 * so its middle stays at 12 and it fits inside the ring.
 */
const badge = (path: string, colour: string, isPrecise: boolean) =>
  drawing(
    `<circle cx="12" cy="12" r="11" fill="#fff" stroke="${colour}" stroke-width="1.5"/>` +
      `<path transform="translate(2.4 2.4) scale(.8)" d="${path}" stroke="${colour}" stroke-width="2"/>${isPrecise ? PRECISE : ''}`,
  )

/**
 * The tip is at 12, 23 and the round head lies around 12, 9. The path isn't scaled as in a badge,
 * so it has to be drawn to fit the head.
 */
const pin = (colour: string, path: string) =>
  drawing(
    `<path fill="${colour}" stroke="#fff" d="M12 1a8 8 0 0 1 8 8c0 5-5 9-8 14-3-5-8-9-8-14a8 8 0 0 1 8-8z"/>` +
      `<path d="${path}" stroke="#fff" stroke-width="2"/>`,
  )

const [SOUND, FAULTY, SPECIAL] = ['#2376c9', '#d6322d', '#c96f06']

/**
 * The counts serve isKnown as the highest known codes, now 18 and 15. That holds while the codes
 * run from 1 without a gap: with a drawing for 20 but none for 19, the count would be 19, and 20
 * would pass for unknown.
 */
const [deviceTypeCount, nodeKindCount] = [DEVICES, NODES].map((drawings) => Object.keys(drawings).length)

/**
 * Finished pictures by what tells them apart: path, colour and the precise dot. It stays small
 * however many devices there are, as the drawings and colours are few.
 */
const drawn = new Map<string, string>()

interface Looks {
  deviceType: number | string
  nodeType?: number | string
  /** 1: out of order. */
  isFault?: number | string
  /** 1: a special valve. */
  sp?: number | string
  /** 1: its place was measured precisely. */
  fix?: number | string
}

/** Kinds of devices that the maps don't know have no picture. */
export const isKnown = ({ deviceType, nodeType }: Looks) =>
  Number(deviceType) <= deviceTypeCount && !(Number(deviceType) === 4 && Number(nodeType) > nodeKindCount)

/** The picture of a device; thousands share a few. */
export function devicePicture({ deviceType, nodeType, isFault, sp, fix }: Looks) {
  const type = Number(deviceType)
  // A node of kind 3 gets its own drawing; one without a kind, or with a kind that has no drawing,
  // gets the plain node of type 4. The same plain node stands in for a device type without a
  // drawing, so there is a picture in every case.
  const path = (type === 4 && NODES[Number(nodeType)]) || DEVICES[type] || DEVICES[4]
  // A fault outranks the special colour: a special valve that is out of order is red.
  const colour = Number(isFault) === 1 ? FAULTY : type === 1 && Number(sp) === 1 ? SPECIAL : SOUND
  const isPrecise = Number(fix) === 1
  // The key holds the path and not the type, so types 1 and 15, whose paths are equal, share
  // pictures.
  const key = `${path}${colour}${isPrecise}`
  if (!drawn.has(key)) drawn.set(key, badge(path, colour, isPrecise))
  return drawn.get(key)!
}

/** A meter that reports by itself; it blinks while it is out of order. */
export const iotMeterPicture = (isFaulty: boolean) => {
  // Fades the whole group to a fifth of its opacity and back once a second, without end.
  const blink = '<animate attributeName="opacity" values="1;.2;1" dur="1s" repeatCount="indefinite"/>'
  const colour = isFaulty ? FAULTY : SOUND
  return drawing(
    `<g stroke="${colour}" stroke-width="2"><path d="${DEVICES[8]}"/><path d="M8 7q4-4 8 0"/>${isFaulty ? blink : ''}</g>`,
  )
}

export const pictures = {
  openPoint: pin('#d6322d', 'M12 6v4M12 12.5v.5'),
  checkedPoint: pin('#2376c9', 'M9 9.5l2 2 4-4.5'),
  issue: drawing(
    '<path fill="#f2542d" stroke="#fff" d="M12 2l11 19H1z"/><path d="M12 9v5M12 17v.5" stroke="#fff" stroke-width="2"/>',
  ),
  me: drawing(
    '<circle cx="12" cy="12" r="11" fill="#459dee" fill-opacity=".25"/>' +
      '<circle cx="12" cy="12" r="5" fill="#459dee" stroke="#fff" stroke-width="2"/>',
  ),
}

const HELMET = 'M8 11a4 4 0 0 1 8 0M7 11h10'
/**
 * Care level 1 takes the first colour, 2 the second and 3 the third; a level outside these falls
 * back to the first. The level counts only while careStatus is 0.
 */
const SITES = ['#1a8f57', '#c96f06', '#d6322d'].map((colour) => pin(colour, HELMET))
const CLOSED_SITE = pin('#8792a0', HELMET)

/** A building site in the colour of the care that it needs. */
export const sitePicture = ({ careStatus, careLevel }: { careStatus: number; careLevel: number }) =>
  Number(careStatus) === 0 ? (SITES[Number(careLevel) - 1] ?? SITES[0]) : CLOSED_SITE
