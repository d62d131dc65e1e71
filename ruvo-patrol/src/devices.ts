import { ask } from './ask'
import type { Attribute, Device, Id } from './types'

/** Without an answer there are no fields: whoever needs the id has it from the row that was tapped. */
export const getDetailData = (id: Id) => ask<Partial<Device>>('/app/queryDevInfo', { id }, {})

export const getPipeDetailData = (id: Id) => ask<Partial<Device>>('/app/queryPipeInfo', { id }, {})

export const getDeviceDetail = (id: Id) => ask<Attribute[]>('/app/getDeviceDetail', { id }, [])
