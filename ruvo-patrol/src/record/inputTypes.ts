/** How an item of an inspection is answered. */
export const InputType = {
  text: 0,
  /** May have two inputs side by side. */
  pair: 1,
  longText: 2,
  /** Normal or abnormal: "1" or "0". */
  state: 3,
  oneOfTwo: 4,
  time: 6,
  several: 7,
  hidden: 8,
  photos: 9,
  address: 10,
  coordinates: 11,
} as const

/** The hidden item by which a template offers to go on to an event or a hidden danger. */
export const TURN_EVENT = 'turnEvent'
