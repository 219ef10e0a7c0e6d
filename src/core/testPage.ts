import { vi } from 'vitest'
// This import compiles the modules before any test starts. On a busy machine that takes seconds, which would make the
// first test time out.
import './session/logout'

/** The contents of the fake secure storage. They survive `openPage`, as real secrets survive a page load. */
export const secrets = new Map<string, string>()

/** Imports fresh copies of the core modules, as a page load does. Stored data is left as it is. */
export async function openPage({ native = false } = {}) {
  vi.resetModules()
  vi.stubGlobal('androidBridge', native ? {} : undefined)
  const reloadApp = vi.fn()
  vi.doMock('./owner/reloadApp', () => ({ reloadApp }))
  vi.doMock('./android/appUpdate', () => ({ AppUpdate: {} }))
  vi.doMock('./android/secureStorage', () => ({
    readSecret: async (key: string) => secrets.get(key) ?? null,
    writeSecret: async (key: string, value: string) => void secrets.set(key, value),
    removeSecret: async (key: string) => void secrets.delete(key),
  }))
  return {
    reloadApp,
    ...(await import('./api/apiFetch')),
    ...(await import('./session/session')),
    ...(await import('./session/logout')),
    ...(await import('./owner/accountOwner')),
    ...(await import('./owner/wipe')),
  }
}

type Answer = { status?: number; body?: unknown; headers?: HeadersInit }
type Call = { method: string; path: string; headers: Headers; body: unknown; signal: AbortSignal }

/** Replaces `fetch` with a fake server. When `answer` returns undefined, the request fails with a network error. */
export function fakeServer(answer: (call: Call) => Answer | undefined | Promise<Answer | undefined>) {
  const calls: Call[] = []
  const serve = async (input: RequestInfo | URL, init: RequestInit = {}) => {
    const call: Call = {
      method: init.method ?? 'GET',
      path: String(input),
      headers: new Headers(init.headers),
      body: init.body && JSON.parse(`${init.body}`),
      signal: init.signal!,
    }
    calls.push(call)
    const given = await answer(call)
    if (!given) throw new TypeError('Failed to fetch')
    const { status = 200, body = null, headers } = given
    return new Response(typeof body === 'string' || body === null ? body : JSON.stringify(body), { status, headers })
  }
  vi.stubGlobal('fetch', vi.fn(serve))
  return { calls, sent: () => calls.map(call => `${call.method} ${call.path}`) }
}

/** Builds a session in the shape that the server returns. */
export const sessionOf = (id: string, extra: object = {}) => ({
  user: {
    id,
    mobile: '09120000000',
    first_name: null,
    last_name: null,
    education_stage: null,
    grade_level_id: null,
    grade_id: null,
    major_id: null,
    gender: null,
  },
  onboarding_required: false,
  password_enabled: true,
  csrf_token: `csrf-of-${id}`,
  ...extra,
})
