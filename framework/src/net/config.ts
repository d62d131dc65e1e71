import { ulmic } from '../runtime'
import type { PackageConfig } from '../types'

/** The named package's config, else that of the current screen's package. */
export function getPackageConfig(prefixName?: string): PackageConfig | undefined {
  const { configs, currentConfig } = ulmic.runtime
  const named = prefixName ? configs[prefixName] : undefined
  if (named && Object.keys(named).length > 0) return named
  return currentConfig || undefined
}

export function supportsOffline(config: PackageConfig | undefined) {
  return config?.supportOffline ?? true
}
