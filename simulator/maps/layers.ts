/** The layers of a map, from below: the ground, areas, lines, marks. */
export function makeLayers(container: HTMLElement) {
  const ground = document.createElement('canvas')
  const drawing = document.createElementNS('http://www.w3.org/2000/svg', 'svg')
  const [areas, lines] = ['g', 'g'].map((name) => document.createElementNS(drawing.namespaceURI!, name))
  const marks = document.createElement('div')
  drawing.append(areas, lines)
  marks.className = 'sim-marks'
  container.classList.add('sim-map')
  container.append(ground, drawing, marks)
  return { ground, areas, lines, marks }
}
