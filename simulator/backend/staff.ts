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

const helmet = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 48 48" fill="none" stroke="#459dee" stroke-width="2" ' +
    'stroke-linecap="round"><path fill="#eaf4fd" stroke="none" d="M0 0h48v48H0z"/>' +
    '<path d="M14 21a10 10 0 0 1 20 0M11 21h26M24 11v5M16 21v3a8 8 0 0 0 16 0v-3M10 41a14 10 0 0 1 28 0"/></svg>',
)}`

const departments: Record<string, string> = { D01: '城东运维站', D02: '管网工程部', D03: '客户服务部' }

const person = (
  accountNo: string,
  userName: string,
  department: string,
  jobNumber: string,
  more: Partial<Person> = {},
): Person => ({
  accountNo,
  userName,
  mobile: `1380000${accountNo.replace('8', '0')}`,
  department,
  departmentDesc: departments[department],
  jobNumber,
  ...more,
})

export const people: Person[] = [
  person('8001', '林小舟', 'D01', 'QC0081', { headImg: helmet, loginName: 'linxz', password: 'qichuan-1' }),
  person('8002', '周雨桐', 'D02', 'QC0096', {
    loginName: 'zhouyt',
    password: 'qichuan-2',
    passwordOverdueFlag: '1',
  }),
  person('8003', '何守田', 'D01', 'QC0012'),
  person('8004', '苏晚晴', 'D03', 'QC0107'),
  person('8005', '高野', 'D02', 'QC0063'),
  person('8006', '沈知夏', 'D01', 'QC0118'),
  person('8007', '欧阳云舟', 'D01', 'QC0121'),
  person('8008', '程一诺', 'D01', 'QC0130'),
  person('8009', '陆鸣', 'D02', 'QC0077'),
  person('8010', '秦牧野', 'D02', 'QC0142'),
]

/** Crews that orders and dangers are handed to. */
export const groups = [
  { id: 'G1', name: '维修一班', members: ['8003', '8006', '8001'] },
  { id: 'G2', name: '通气二班', members: ['8007', '8008'] },
  { id: 'G3', name: '管网抢修班', members: ['8002', '8005', '8009', '8010'] },
]

export const personOf = (accountNo: string) => people.find((entry) => entry.accountNo === accountNo)

/** Who looks after the pipes; everybody else looks after customers. */
export const hasPipes = (accountNo: string) =>
  people.some((person) => person.accountNo === accountNo && person.department === 'D02')
