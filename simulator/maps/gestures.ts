/*
 * Turns pointer and wheel events into moves, zooms and one closing `end`. A first finger on the
 * container starts listening on the window, each further event updates the finger's last position,
 * and the last finger to leave stops the listening and tells what the gesture was.
 */
import type { Point } from './projection'

/** What fingers, mouse and wheel ask of the map. */
export interface Moves {
  moveBy(x: number, y: number): void
  zoomBy(levels: number): void
  /** The last finger has left. */
  end(done: 'moved' | 'zoomed' | 'nothing'): void
}

/** Answers the operation that stops listening. */
export function followGestures(container: HTMLElement, { moveBy, zoomBy, end }: Moves) {
  const fingers = new Map<number, Point>()
  let done: 'moved' | 'zoomed' | 'nothing' = 'nothing'

  const spread = () => {
    const [a, b] = [...fingers.values()]
    return Math.hypot(a.x - b.x, a.y - b.y)
  }
  const move = ({ pointerId, clientX: x, clientY: y }: PointerEvent) => {
    const before = fingers.get(pointerId)
    if (!before) return
    // Measured before the new position is stored, to compare the spread before and after: from 100
    // to 200 pixels is log2(2), one level in. A spread of 0 counts as a move, which avoids
    // dividing by it.
    const span = fingers.size > 1 ? spread() : 0
    fingers.set(pointerId, { x, y })
    if (span) {
      done = 'zoomed'
      zoomBy(Math.log2(spread() / span))
    } else {
      // A gesture that has zoomed stays "zoomed", even if one finger goes on moving.
      if (done === 'nothing') done = 'moved'
      moveBy(x - before.x, y - before.y)
    }
  }
  const stop = () => {
    window.removeEventListener('pointermove', move)
    window.removeEventListener('pointerup', lift)
    window.removeEventListener('pointercancel', lift)
  }
  const lift = ({ pointerId }: PointerEvent) => {
    fingers.delete(pointerId)
    if (fingers.size) return
    stop()
    end(done)
  }
  const press = (event: PointerEvent) => {
    fingers.set(event.pointerId, { x: event.clientX, y: event.clientY })
    // The window listeners are there since the first finger, and `done` must keep what happened so
    // far.
    if (fingers.size > 1) return
    done = 'nothing'
    // On the window, so that a drag goes on outside the container.
    window.addEventListener('pointermove', move)
    window.addEventListener('pointerup', lift)
    window.addEventListener('pointercancel', lift)
  }
  const turn = (event: WheelEvent) => {
    event.preventDefault()
    // Half a level for each event, however far the wheel turned.
    zoomBy(-Math.sign(event.deltaY) * 0.5)
    end('zoomed')
  }
  container.addEventListener('pointerdown', press)
  // `preventDefault` works only in a listener that isn't passive; without it the page would scroll
  // too.
  container.addEventListener('wheel', turn, { passive: false })
  return () => {
    stop()
    container.removeEventListener('pointerdown', press)
    container.removeEventListener('wheel', turn)
  }
}
