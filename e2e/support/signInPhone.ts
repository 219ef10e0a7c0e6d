import type { Shell } from '../android/shell'
import type { Control } from './control'

/** Signs the Android app in: the phone keeps the refresh token from which the app makes its session. */
export async function signInPhone(shell: Shell, origin: string, control: Control, mobile: string) {
  const call = async (path: string, body: object) => {
    const headers = { 'content-type': 'application/json' }
    const address = `${origin.replace('app.localhost', '127.0.0.1')}/api/v1/auth/login/${path}`
    return (await fetch(address, { method: 'POST', headers, body: JSON.stringify(body) })).json()
  }
  const { flow_id } = await call('start', { mobile, client_kind: 'native' })
  let { refresh_token } = await call('otp/verify', { flow_id, code: await control.readCode(mobile) })
  shell.answer('SecureStorage', 'internalGetItem', () => ({ data: refresh_token }))
  shell.answer('SecureStorage', 'internalSetItem', ({ data }: { data: string }) => {
    refresh_token = data
  })
}
