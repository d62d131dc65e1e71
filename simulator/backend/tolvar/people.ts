/** The staff of a made-up gas utility. Those with a password can log in. */
export interface Person {
  accountNo: string
  userName: string
  mobile: string
  department: string
  departmentDesc: string
  jobNumber: string
  loginName?: string
  password?: string
  passwordOverdueFlag?: string
}

export const people: Person[] = [
  {
    accountNo: '8001',
    userName: '林小舟',
    mobile: '13800000001',
    department: 'D01',
    departmentDesc: '城东运维站',
    jobNumber: 'QC0081',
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
