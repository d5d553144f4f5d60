// What somebody proves their account with: a password or an SMS code.
import { shallowRef } from 'vue'
import { phoneProblem } from '@/infrastructure/utils/phone'

export type SignIn = { type: 'pwd' | 'code'; mobile: string; password: string; code: string }

export const newSignIn = (mobile = ''): SignIn => ({ type: 'pwd', mobile, password: '', code: '' })

/** Whoever has just registered finds the login form filled in. */
export const registered = shallowRef<SignIn>()

/** What is still wrong with it, or an empty text. */
export function signInProblem({ type, mobile, password, code }: SignIn) {
  const secretProblem = type === 'pwd' ? !password && '请输入密码' : !code && '请输入验证码'
  return phoneProblem(mobile) || secretProblem || ''
}

/** As the server takes it. */
export const toLogin = ({ type, mobile, password, code }: SignIn) =>
  type === 'pwd' ? { mobile, password, type } : { mobile, code, type }
