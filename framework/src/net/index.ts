export { getPackageConfig, supportsOffline } from './config'
export { setHosts, type Hosts } from './hosts'
export { LOGIN_OVER, loginInvalid, ULMNet } from './service'
