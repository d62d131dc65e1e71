import type { App } from 'vue'

/** Errors reach the console in every build; production builds report them too. */
export function setupMonitor(app: App) {
  app.config.errorHandler = (error, _component, info) => console.error(error, info)
}

declare global {
  interface Window {
    /** The monitoring client, while one is running. */
    __bl?: { setConfig: (settings: object) => void }
  }
}

export const configureMonitor = (settings: object) => window.__bl?.setConfig(settings)
