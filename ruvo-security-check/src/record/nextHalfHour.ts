/** The next time that can be booked: at 09:29 it is 09:30, at 09:30 it is 10:00. */
export function nextHalfHour(now: Date) {
  const next = new Date(now)
  if (next.getMinutes() < 30) next.setMinutes(30, 0, 0)
  else next.setHours(next.getHours() + 1, 0, 0, 0)
  return next
}
