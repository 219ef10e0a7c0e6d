import type { Page } from 'playwright-core'
import type { Control } from './control'

/** Gives the page's browser a session. It leaves the app, which has to be opened after it. */
export async function signInPage(page: Page, control: Control, mobile: string) {
  await page.goto('/manifest.json')
  const call = (path: string, body: object) =>
    page.evaluate(
      async ([path, body]) => {
        const headers = { 'content-type': 'application/json' }
        const answer = await fetch(`/api/v1/auth/login/${path}`, {
          method: 'POST',
          headers,
          body: JSON.stringify(body),
        })
        if (!answer.ok) throw new Error(`${path} answered ${answer.status}: ${await answer.text()}`)
        return answer.json()
      },
      [path, body] as const,
    )
  const { flow_id } = await call('start', { mobile, client_kind: 'web' })
  const { csrf_token } = await call('otp/verify', { flow_id, code: await control.readCode(mobile) })
  // The app keeps it there, and a page that asks for no session writes with it too.
  const { origin: url } = new URL(page.url())
  await page.context().addCookies([{ name: 'ovrn_csrf_bridge', value: csrf_token, url }])
}
