/*
 * Leads a customer through signing an electronic contract on the web page of an outside service.
 * `signContract` reads the stored employee, sends what `contractInfo` puts together and opens the
 * page named in the answer; `fetchSigned` then asks for the signed picture by the `eventId` of
 * that same answer. The address of the picture reaches the caller through `done`, which is not
 * called when a step fails.
 */
import {
  DEVICE_WIDE,
  formatTime,
  SHELL_BAR_COLOR,
  toast,
  ulmic,
  ULMNet,
  ULMStorage,
  ULMUtility,
} from '#framework'
import type { TemplateValue } from '../../types'

/**
 * Compared strictly as text, for the data and for the template code alike: a `userType` of the
 * number 2 does not count.
 */
const BUSINESS_CUSTOMER = '2'

/** What the contract is filled in with: the customer as the form knows him, and the employee at his door. */
export function contractInfo(customer: TemplateValue, employee: Record<string, any>) {
  // Missing values become empty texts, so their keys stay in the JSON. `mark` and `gasAdress`
  // below do not go through it, and `JSON.stringify` drops them when they are undefined.
  const text = (record: Record<string, any>, key: string) => record[key] || ''
  const business =
    customer.userType === BUSINESS_CUSTOMER
      ? {
          orgName: text(customer, 'userName'),
          orgCode: text(customer, 'orgCode'),
          agentName: text(customer, 'agentName'),
          agentIdNo: text(customer, 'agentIdNo'),
          agentTel: text(customer, 'agentTel'),
        }
      : {}
  return {
    userIdNo: text(customer, 'certificateNo'),
    gasTelPhone: text(customer, 'telephone'),
    userName: text(customer, 'userName'),
    userNo: text(customer, 'userNo'),
    mark: customer.remark,
    gasAdress: customer.addressDesc,
    signDate: formatTime(),
    ...business,
    pAagentName: text(employee, 'userName'),
    pAagentIdNo: text(employee, 'certificateNo'),
    pAagentTel: text(employee, 'mobile'),
  }
}

/** The tenant's channel at the e-record service: text, or one of the tenant's switches that carries it. */
function channelId() {
  const flag = ulmic.store.state.tolvar?.tenantFlag?.chanelAppId
  // `typeof null` is 'object' as well, hence the `?.` before `value`. Whatever is missing on the
  // way ends as '', which `signContract` takes for not configured.
  return (typeof flag === 'object' ? flag?.value : flag) || ''
}

function fetchSigned(eventId: string, done: (address: string) => void) {
  const endLoading = toast.loading()
  ULMNet.doRequest(
    { url: '/archive/archiveimg', externalServerType: '1', params: { eventId }, complete: endLoading },
    ({ result }) => {
      // Without a first entry in the result `done` is not called, and the form keeps what it had.
      if (result?.[0]) done(result[0])
    },
  )
}

/** Lets the customer sign an electronic contract on the service's own page; `done` gets the signed picture. */
export function signContract(customer: TemplateValue, done: (address: string) => void) {
  const appId = channelId()
  // Checked before the loading sign is put up, so this way out has nothing to take down.
  if (!appId) return toast.fail('无法签约，请配置渠道ID')
  // Stays up over both the reading of the storage and the request, whose `complete` ends it.
  const endLoading = toast.loading()

  ULMStorage.getSavedValue(
    'userInfo',
    (saved) => {
      // With no stored employee the contract is still requested, with empty texts for his name,
      // number and telephone.
      const employee = saved || {}
      // The contract's own data travels as JSON text in the inner `params`, beside the code of the
      // template it fills in.
      const params = {
        contractTemplateCode: customer.userType === BUSINESS_CUSTOMER ? 'FSIOGC' : 'SIOGC',
        params: JSON.stringify(contractInfo(customer, employee)),
        origPer: employee.userName || '',
        origObj: 1,
      }
      const headers = { appId, oAuthType: 'AUTH_OTHER_APP', accountNo: ulmic.store.state.ulmic.opId }
      ULMNet.doRequest(
        { url: '/archive/business', externalServerType: '1', headers, params, complete: endLoading },
        ({ result }) => {
          // The page's first callback fetches the picture, the second reports that the page could
          // not be opened.
          ULMUtility.openWebPage(
            () => fetchSigned(result.eventId, done),
            () => toast.fail('打开在线签约失败，请稍后再试'),
            {
              url: result.pageUrl,
              title: '签约',
              showNavigation: '0',
              navigationBackgroundColor: SHELL_BAR_COLOR,
            },
          )
        },
      )
    },
    DEVICE_WIDE,
  )
}
