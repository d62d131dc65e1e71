import { failure, type SimServer } from '../types.ts'
import { people } from '../staff.ts'

const CODE = '123456'

const tenantInfo = {
  tenantId: 'normal',
  tenantName: '栖川燃气',
  logo: '',
  defaultHeadImage: '',
  printDevice: '{"default":"HY-58","D02":"HY-80"}',
  payQRCodeLogo: '',
}

/** Codes by SMS, logins and passwords. */
export const server: SimServer = () => {
  const staff = people.map((person) => ({ ...person }))
  const asked = new Set<string>()

  return {
    '/tolvar/sms/sendSmsCode': ({ params }) => {
      if (!staff.some(({ mobile }) => mobile === params.mobile)) return failure('该手机号未注册')
      asked.add(params.mobile)
    },

    '/tolvar/user/login': ({ params }) => {
      const byCode = String(params.loginType) === '0'
      const person = byCode
        ? staff.find(({ mobile }) => mobile === params.mobile)
        : staff.find(({ loginName }) => !!loginName && loginName === params.loginName)
      if (byCode) {
        if (!person || !asked.has(params.mobile) || params.verCode !== CODE) return failure('验证码错误')
      } else if (!person?.password || person.password !== params.loginPwd) {
        return failure('帐号或密码错误')
      }
      return { accountNo: person.accountNo, sysUserId: person.accountNo }
    },

    '/tolvar/user/getUserInfo': ({ params }) => {
      const person = staff.find(({ accountNo }) => accountNo === params.accountNo)
      if (!person) return failure('用户不存在')
      const userInfo = {
        ...person,
        password: undefined,
        accountType: 2,
        sysUserId: person.accountNo,
        opId: person.accountNo,
        departmentId: person.department,
        companyName: tenantInfo.tenantName,
        systemCode: 'QC',
      }
      return { userInfo, tenantInfo }
    },

    '/tolvar/user/uptPwd': ({ params }) => {
      const person = staff.find(({ accountNo }) => accountNo === params.accountNo)
      if (!person || person.password !== params.oldPwd) return failure('原密码错误')
      person.password = params.newPwd
      person.passwordOverdueFlag = '0'
    },
  }
}
