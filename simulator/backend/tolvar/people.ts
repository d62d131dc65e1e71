/** The staff of a made-up gas utility. Those with a password can log in. */
export interface Person {
  accountNo: string
  userName: string
  mobile: string
  department: string
  departmentDesc: string
  jobNumber: string
  headImg?: string
  loginName?: string
  password?: string
  passwordOverdueFlag?: string
}

/**
 * The SVG has to be percent-encoded because its colours contain '#', which would otherwise start
 * the fragment of the data URI and cut the picture off there.
 */
const helmet = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 48 48" fill="none" stroke="#459dee" stroke-width="2" ' +
    'stroke-linecap="round"><path fill="#eaf4fd" stroke="none" d="M0 0h48v48H0z"/>' +
    '<path d="M14 21a10 10 0 0 1 20 0M11 21h26M24 11v5M16 21v3a8 8 0 0 0 16 0v-3M10 41a14 10 0 0 1 28 0"/></svg>',
)}`

/**
 * `department` decides behaviour and `departmentDesc` is its label: of these five, '8002' and
 * '8005' are in 'D02' and pass `hasPipes`. An account number missing here gives false there as
 * well. The numbers are also used as plain strings elsewhere, for example '8001' as the collector
 * of the takings and '8003' as the fallback for refused orders, so they can't be changed here
 * alone.
 */
export const people: Person[] = [
  {
    accountNo: '8001',
    userName: '林小舟',
    mobile: '13800000001',
    department: 'D01',
    departmentDesc: '城东运维站',
    jobNumber: 'QC0081',
    headImg: helmet,
    loginName: 'linxz',
    password: 'qichuan-1',
  },
  {
    accountNo: '8002',
    userName: '周雨桐',
    mobile: '13800000002',
    department: 'D02',
    departmentDesc: '管网工程部',
    jobNumber: 'QC0096',
    loginName: 'zhouyt',
    password: 'qichuan-2',
    passwordOverdueFlag: '1',
  },
  {
    accountNo: '8003',
    userName: '何守田',
    mobile: '13800000003',
    department: 'D01',
    departmentDesc: '城东运维站',
    jobNumber: 'QC0012',
  },
  {
    accountNo: '8004',
    userName: '苏晚晴',
    mobile: '13800000004',
    department: 'D03',
    departmentDesc: '客户服务部',
    jobNumber: 'QC0107',
  },
  {
    accountNo: '8005',
    userName: '高野',
    mobile: '13800000005',
    department: 'D02',
    departmentDesc: '管网工程部',
    jobNumber: 'QC0063',
  },
]

/** Who looks after the pipes; everybody else looks after customers. */
export const hasPipes = (accountNo: string) =>
  people.some((person) => person.accountNo === accountNo && person.department === 'D02')
