/*
 * Keeps a set of overlays and passes setMap, show and hide on to its members. Adding an overlay
 * only records it, without giving it the map of the others, while removing one also takes it off
 * its map.
 */
import type { PlainMap } from './map'
import type { Overlay } from './overlay'

/** Several overlays that are shown, hidden and moved to a map together. */
export class OverlayGroup {
  private overlays: Set<Overlay>

  constructor(overlays: Overlay | Overlay[] = []) {
    this.overlays = new Set([overlays].flat())
  }

  getOverlays = () => [...this.overlays]
  eachOverlay = (visit: (overlay: Overlay) => void) => this.overlays.forEach((overlay) => visit(overlay))
  setMap = (map?: PlainMap | null) => this.eachOverlay((overlay) => overlay.setMap(map))
  show = () => this.eachOverlay((overlay) => overlay.show())
  hide = () => this.eachOverlay((overlay) => overlay.hide())

  addOverlay(overlay: Overlay) {
    this.overlays.add(overlay)
  }

  addOverlays(overlays: Overlay[]) {
    for (const overlay of overlays) this.overlays.add(overlay)
  }

  removeOverlay(overlay: Overlay) {
    this.overlays.delete(overlay)
    overlay.setMap(null)
  }

  clearOverlays() {
    // Must come before clear(), because it reaches the members through the set.
    this.setMap(null)
    this.overlays.clear()
  }
}
