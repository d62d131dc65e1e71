/** Where a photo comes from. */
export const ULMImageModelType = {
  DEV: '__ImageModelType__DEV',
  APP: '__ImageModelType__APP',
  INPUT: '__ImageModelType__INPUT',
  WX: '__ImageModelType__WX',
} as const
