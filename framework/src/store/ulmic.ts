import { makeModule } from './module'

export interface UlmicState {
  /** WeChat SDK configuration: 0 not done, 1 ready, 2 failed. */
  loadWXConfig: 0 | 1 | 2
  transitionPage: string
  /** Account number of the logged-in user; empty while nobody is logged in. */
  opId: string
  sysUserId: string
  /** Offline mode as the user chose it. */
  offline: boolean
  keeplive: boolean
  network: 0 | 1
  /** Spelt so wherever it is read. */
  watermarkSizeAndriod: number
  watermarkSizeIOS: number
  watermarkColor: string
}

export const ULMStore = makeModule<UlmicState>({
  loadWXConfig: { mutation: 'ULMIC_LOAD_WX_CONFIG', initial: () => 0 },
  transitionPage: { mutation: 'ULMIC_TRANSITION_PAGE', initial: () => '' },
  opId: { mutation: 'ULMIC_OP_ID', initial: () => '' },
  sysUserId: { mutation: 'ULMIC_SYS_USERID', initial: () => '' },
  offline: { mutation: 'ULMIC_OFFLINE', initial: () => false },
  keeplive: { mutation: 'ULMIC_KEEPLIVE', initial: () => false },
  network: { mutation: 'ULMIC_NETWORK', initial: () => 1 },
  watermarkSizeAndriod: { mutation: 'ULMIC_WATERMARK_SIZE_ANDRIOD', initial: () => 1 },
  watermarkSizeIOS: { mutation: 'ULMIC_WATERMARK_SIZE_IOS', initial: () => 1 },
  watermarkColor: {
    mutation: 'ULMIC_WATERMARK_COLOR',
    initial: () => '#FFFFFF',
    read: (color) => (color.startsWith('#') ? color : `#${color}`),
  },
})
