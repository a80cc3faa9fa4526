/*
 * Fills in the login form, ticks the agreement and taps the button. It does not wait for the
 * outcome, so the caller has to.
 */
import type { App } from './app.ts'

export const loginForm = ({ screen }: App) => ({
  account: screen.getByLabel('请输入账号'),
  password: screen.getByLabel('请输入密码'),
  agreement: screen.getByRole('checkbox'),
  button: screen.getByRole('button', { name: '登 录' }),
})

export async function submitLogin(app: App, { username, password }: { username: string; password: string }) {
  const form = loginForm(app)
  await form.account.fill(username)
  await form.password.fill(password)
  await form.agreement.check()
  await form.button.click()
}
