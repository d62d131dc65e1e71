import type { Socket } from 'socket.io-client'

interface Connection {
  global: boolean
  socket: Socket
}

export const ULMSocket = {
  socketMap: {} as Record<string, Connection>,
  async doWebsocket(_address?: string, _options?: { transports?: string[]; global?: boolean }) {
    return undefined as unknown as Socket
  },
}
