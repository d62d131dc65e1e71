import { BarChart, LineChart, PieChart } from 'echarts/charts'
import { GridComponent, LegendComponent, TitleComponent, TooltipComponent } from 'echarts/components'
import { init as initChart, use } from 'echarts/core'
import { CanvasRenderer } from 'echarts/renderers'

const IN_USE = [
  BarChart,
  LineChart,
  PieChart,
  GridComponent,
  LegendComponent,
  TitleComponent,
  TooltipComponent,
  CanvasRenderer,
]

/** A chart in an element, of the kinds in use; a chunk of its own, loaded with the first chart. */
export function init(element: HTMLElement) {
  // Here rather than beside the exports, where the build would drop it.
  use(IN_USE)
  return initChart(element)
}
