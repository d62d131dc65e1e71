const STANDARD = ['#4ca9ff', '#459dee']

/** Title bar and primary colour of a tenant. */
const COLOURS: Record<string, string[]> = {
  qo: ['#C0424B', '#E60212'],
  ruk: ['#4ca9ff', '#459dee'],
  mabo: ['#528c2d', '#2d7400'],
  nimbe: ['#2f5791', '#2f5791'],
  parvo: ['#F18200', '#F18200'],
  lumet: ['#0A6AA4', '#0A6AA4'],
  gosta: ['#00A0E8', '#00A0E8'],
}

export function setTheme(tenantId: string) {
  const [bar, primary] = COLOURS[tenantId] ?? STANDARD
  // The control kit derives its own colours at the document's root, where the body's can't be seen.
  for (const { style } of [document.body, document.documentElement]) {
    style.setProperty('--navbgColor', bar)
    style.setProperty('--primaryColor', primary)
  }
}
