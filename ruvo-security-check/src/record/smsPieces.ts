export interface Piece {
  kind: 'text' | 'filled' | 'time'
  text: string
}

/** "${key,label,kind}": the server fills in the marked fields, the inspector the time of his visit. */
const PLACEHOLDER = /(\$\{[^}]*\})/
const KINDS: Record<string, Piece['kind']> = { 0: 'text', 1: 'filled', 2: 'time' }

/** The tenant's text for an SMS, cut where something is to be put in. */
export const piecesOf = (template = ''): Piece[] =>
  template
    .replace(/\//g, '')
    .split(PLACEHOLDER)
    .filter(Boolean)
    .map((text) => {
      const [, label, kind] = text.startsWith('${') ? text.slice(2, -1).split(',') : []
      return KINDS[kind] ? { kind: KINDS[kind], text: label } : { kind: 'text', text }
    })
