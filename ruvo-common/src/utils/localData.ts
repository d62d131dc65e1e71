import { DEVICE_WIDE, openStore, ULMStorage, type ModelClass } from '#framework'

interface Wanted {
  model: ModelClass
  prefixName: string
  sysUserId: string
}

/** Stores of the products that work offline, in the order of the file. */
const STORES: Record<string, string[]> = {
  safechecknew: [
    'TaskRecordCacheModel',
    'RepairCacheModel',
    'PlanDownloadModel',
    'BuildingModel',
    'HousingEstateModel',
    'PlanModel',
    'RepairModel',
    'SafecheckStateExecCountModel',
    'TaskRecordModel',
    'UnitModel',
  ],
  meterreadnew: ['TaskRecordCacheModel', 'PlanDownloadModel'],
}

let models: Record<string, Record<string, ModelClass>> = {}

/** The products' data models by package and name, handed over by the entry: products don't import each other. */
export function setDataModels(given: typeof models) {
  models = given
}

/** All rows of one store of one user, or null when they can't be read. */
export const getDaoData = ({ model, prefixName, sysUserId }: Wanted) =>
  openStore(prefixName, sysUserId)
    .find<object>(model)
    .catch(() => null)

const knownUsers = () =>
  new Promise<unknown>((resolve) => ULMStorage.getSavedValue('sysUserIdList', resolve, DEVICE_WIDE))

/** Every offline row of every user of this device, by user, package and store. */
export async function getLocalData() {
  const users = await knownUsers()
  if (!Array.isArray(users) || !users.length) throw new Error('未获取到sysUserIdList')
  const data: Record<string, Record<string, Record<string, object[] | null>>> = {}
  for (const sysUserId of users) {
    data[sysUserId] = {}
    for (const [prefixName, names] of Object.entries(STORES)) {
      const stores = (data[sysUserId][prefixName] = {} as Record<string, object[] | null>)
      for (const name of names) {
        const model = models[prefixName]?.[name]
        if (model) stores[name] = await getDaoData({ model, prefixName, sysUserId })
      }
    }
  }
  return data
}
