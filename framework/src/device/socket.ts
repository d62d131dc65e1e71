/*
 * Keeps socket.io sockets in a map by address: a call finds an entry or adds one, and
 * disconnecting through the socket removes it.
 */
import type { Socket } from 'socket.io-client'

interface Connection {
  /** Kept for the caller. */
  global: boolean
  socket: Socket
}

interface SocketOptions {
  transports?: string[]
  global?: boolean
}

const socketMap: Record<string, Connection> = {}

async function doWebsocket(
  address = window.location.origin,
  { transports = ['websocket'], global = false }: SocketOptions = {},
) {
  const { io } = await import('socket.io-client')
  // Nothing is awaited between this lookup and the new entry below, so calls made together share
  // one socket.
  const open = socketMap[address]
  if (open) {
    open.global = global
    return open.socket
  }
  const socket = io(address, { transports })
  const disconnect = socket.disconnect
  socket.disconnect = () => {
    delete socketMap[address]
    return disconnect.call(socket)
  }
  socketMap[address] = { global, socket }
  return socket
}

/** Event sockets: one open connection an address. */
export const ULMSocket = { socketMap, doWebsocket }
