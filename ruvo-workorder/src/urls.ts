import type { UrlConfig } from '#framework'

/** What is answered from the device; all else is for the server alone. */
export const urls: Record<string, UrlConfig> = {
  '/workorder/mobile/param/initConfigParam': { offline: 1 },
}
