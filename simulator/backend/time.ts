const two = (number: number) => String(number).padStart(2, '0')

/** A day counted from today, as the servers write it: sample data must never look old. */
export function day(offset = 0) {
  const date = new Date()
  date.setDate(date.getDate() + offset)
  return `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`
}

/** This very second. */
export function formatNow() {
  const now = new Date()
  return `${day()} ${[now.getHours(), now.getMinutes(), now.getSeconds()].map(two).join(':')}`
}
