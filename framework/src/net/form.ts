/** Each value with the name it travels under: a record's field is key[field], a list's element key[0]. */
function pairs(name: string, value: unknown): [string, string][] {
  if (value === undefined || typeof value === 'function') return []
  if (value === null) return [[name, '']]
  if (value instanceof Date) return [[name, value.toISOString()]]
  if (typeof value !== 'object') return [[name, String(value)]]
  return Object.entries(value).flatMap(([key, part]) => pairs(`${name}[${key}]`, part))
}

/** The form-urlencoded text of a request's parameters. What is absent is left out, null is sent empty. */
export function formText(params: Record<string, unknown>) {
  return Object.entries(params)
    .flatMap(([key, value]) => pairs(key, value))
    .map((pair) => pair.map(encodeURIComponent).join('='))
    .join('&')
}

/** The same for an address, where null is left out too. */
export const queryText = (params: Record<string, unknown>) =>
  formText(Object.fromEntries(Object.entries(params).filter(([, value]) => value !== null)))
