/*
 * Asks the server about one device or pipe by its id; details may be null, attributes come as a
 * list.
 */
import { listOf, resultOf } from './questions'
import type { Attribute, Device, Id } from './types'

export const getDetailData = (id: Id) => resultOf<Partial<Device> | null>('/app/queryDevInfo', { id })

export const getPipeDetailData = (id: Id) => resultOf<Partial<Device> | null>('/app/queryPipeInfo', { id })

export const getDeviceDetail = (id: Id) => listOf<Attribute>('/app/getDeviceDetail', { id })
