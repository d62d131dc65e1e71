/** Stands among the values of a choice group for the entry whose label is a text field. */
export const INPUT_OPTION = '__input__'
