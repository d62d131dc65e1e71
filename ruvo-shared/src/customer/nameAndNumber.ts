/** A customer as lists name him. What is missing leaves no empty brackets behind. */
export const nameAndNumber = (name?: string | null, number?: string | number | null) =>
  `${name ?? ''}${number ? ` (${number})` : ''}`
