import { toast, ULMNet } from '#framework'
import { ask } from '#ui'
import { getLocalData } from '../../utils'

const FIVE_MINUTES = 300_000

const WARNING =
  '请先前往一键提交，把可提交数据提交后，再进行数据上传。数据上传会使用大量流量，请于wifi下进行操作。数据上传不代表工单提交。'

/** Sends the unsent records of everyone who worked on this device to the developers, who look for faults in them. */
export async function uploadLocalData() {
  if (!(await ask({ message: WARNING }))) return
  const endLoading = toast.loading()
  try {
    const params = new FormData()
    const data = JSON.stringify(await getLocalData())
    params.append('productCode', 'P02')
    params.append('file', new Blob([data], { type: 'text/plain' }), 'localData.txt')
    ULMNet.doRequest(
      {
        url: '/tolvar/common/file/appLog',
        params,
        prefixName: 'tolvar',
        requestHeaderType: 'upload',
        timeout: FIVE_MINUTES,
        // Minutes may pass: the user goes on meanwhile, and hears of the end wherever he is.
        unfiltered: true,
        outlivesPage: true,
        complete: endLoading,
      },
      () => toast.show('本地数据已上传，请联系开发人员进行数据校验'),
    )
  } catch (error) {
    endLoading()
    toast.show((error as Error).message)
  }
}
