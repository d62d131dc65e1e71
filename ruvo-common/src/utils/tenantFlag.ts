export { featureShown, flagExtra, flagOn, flagValue, type TenantFlagEntry, type TenantFlagMap } from '#ui'
