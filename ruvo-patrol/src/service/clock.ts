import { askServer, formatTime } from '#framework'

/** Rejects when the server doesn't accept the phone's clock: times that are taken from it would be wrong. */
export function verifyTime() {
  const time = formatTime(Date.now(), 'YYYY-MM-DD HH:mm:ss')
  return askServer({ url: '/app/record/timeVerify', params: { time }, method: 'get' })
}
