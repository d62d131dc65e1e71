/** Stands among the values of a choice group for the entry whose label is a text field. */
export const INPUT_OPTION = '__input__'

const joined = (value: unknown) => (Array.isArray(value) ? value.join('|') : value)

/**
 * Does a value come back from the host as the group reported it? Reading it anew would take a text that is being
 * typed for a choice.
 */
export const isOwnReport = (value: unknown, lastReport: unknown) => joined(value) === joined(lastReport)
