/** The middle of the made-up town, longitude first: where the simulated phone is, and a phone without a position. */
export const TOWN: [lng: number, lat: number] = [120.000505, 30.27927]

export const STATION = '栖川市滨河路18号'
