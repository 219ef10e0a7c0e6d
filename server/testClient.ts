import { createApi } from './createApi'

type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'
interface Answer {
  status: number
  headers: Headers
  // biome-ignore lint/suspicious/noExplicitAny: tests read the fields they expect
  body: any
}

/** An API in memory, with control calls and any number of clients. */
export function openTestApi(dataFile: string | null = null) {
  const api = createApi({ dataFile, control: true })

  async function send(
    method: Method,
    path: string,
    body?: unknown,
    headers: Record<string, string> = {},
  ): Promise<Answer> {
    const json = body === undefined ? {} : { body: JSON.stringify(body) }
    const request = new Request(`http://localhost${path}`, {
      method,
      headers: { 'content-type': 'application/json', ...headers },
      ...json,
    })
    const answer = await api.fetch(request)
    const text = await answer.text()
    return { status: answer.status, headers: answer.headers, body: text ? JSON.parse(text) : null }
  }

  const control = (method: Method, path: string, body?: unknown) => send(method, `/control/${path}`, body)

  /** A browser, or the native app, that keeps what sign-in answers give it. */
  function client(kind: 'web' | 'native' = 'web') {
    const cookies = new Map<string, string>()
    const tokens = { access: '', refresh: '', csrf: '' }

    async function call(method: Method, path: string, body?: unknown) {
      const headers: Record<string, string> =
        kind === 'native'
          ? { authorization: `Bearer ${tokens.access}` }
          : { cookie: [...cookies].map(pair => pair.join('=')).join('; '), 'x-csrf-token': tokens.csrf }
      const answer = await send(method, `/api/v1/${path}`, body, headers)
      for (const cookie of answer.headers.getSetCookie()) {
        const [, name = '', value = ''] = /^([^=]+)=([^;]*)/.exec(cookie) ?? []
        cookies.set(name, value)
      }
      tokens.access = answer.body?.access_token ?? tokens.access
      tokens.refresh = answer.body?.refresh_token ?? tokens.refresh
      tokens.csrf = answer.body?.csrf_token ?? tokens.csrf
      return answer
    }

    async function startLogin(mobile: string, more = {}) {
      const { body } = await call('POST', 'auth/login/start', { mobile, client_kind: kind, ...more })
      return {
        flow_id: body.flow_id as string,
        code: (await control('GET', `codes?mobile=${mobile}`)).body.code as string,
      }
    }

    const signIn = async (mobile: string, more = {}) =>
      call('POST', 'auth/login/otp/verify', await startLogin(mobile, more))

    return { call, startLogin, signIn, tokens }
  }

  return { client, control, close: api.close }
}

export const newMobile = '09350000001'
