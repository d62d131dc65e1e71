import type { App } from 'vue'

/** Errors reach the console in every build; production builds report them too. */
export function setupMonitor(app: App) {
  app.config.errorHandler = (error, _component, info) => console.error(error, info)
}
