/**
 * Keeps listeners by event name and calls them in the order they were added. `off` puts a new
 * array in place, so an `emit` under way still reaches the listener just removed.
 */
type Listener = (event?: any) => void

export class Events {
  private listeners: Record<string, Listener[]> = {}

  on(name: string, listener: Listener) {
    ;(this.listeners[name] ??= []).push(listener)
  }

  off(name: string, listener: Listener) {
    this.listeners[name] = (this.listeners[name] ?? []).filter((known) => known !== listener)
  }

  clearEvents(name: string) {
    delete this.listeners[name]
  }

  emit(name: string, event: object = {}) {
    // Fields of `event` come last and win over `type` and `target`.
    for (const listener of this.listeners[name] ?? []) listener({ type: name, target: this, ...event })
  }
}
