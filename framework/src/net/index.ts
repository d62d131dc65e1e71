export { getPackageConfig, supportsOffline } from './config'
export { setHosts, type Hosts } from './hosts'
export { loginInvalid, ULMNet } from './service'
