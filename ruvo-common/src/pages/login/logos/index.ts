const files = import.meta.glob<string>('./*.svg', { eager: true, query: '?url&no-inline', import: 'default' })

/** One logo serves both. */
const SHARED: Record<string, string> = { parvoxa: 'parvo' }

/** The tenant's logo, else the app's own. */
export const logoOf = (tenantId: string) =>
  files[`./${SHARED[tenantId] ?? tenantId}.svg`] ?? files['./default.svg']
