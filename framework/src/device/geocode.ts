/** Where an address lies, in BD-09. */
export async function geocode(_address: string): Promise<{ lat: number; lng: number }> {
  throw new Error('未配置地图服务')
}
