// The browser session's CSRF token is kept in a cookie so that it survives page loads. Without a `document`, as in the
// service worker, there is no token.

const name = 'ovrn_csrf_bridge'

export function readCsrfToken(): string | null {
  if (typeof document === 'undefined') return null
  const entry = document.cookie.split(';').find(part => part.trim().startsWith(`${name}=`))
  return decodeURIComponent(entry?.trim().slice(name.length + 1) ?? '') || null
}

export function storeCsrfToken(token: string | null | undefined) {
  if (!token) return clearCsrfToken()
  if (typeof document === 'undefined') return
  const secure = location.protocol === 'https:' ? '; Secure' : ''
  // biome-ignore lint/suspicious/noDocumentCookie: the cookie store is missing in the web views that students have
  document.cookie = `${name}=${encodeURIComponent(token)}; Max-Age=2592000; Path=/; SameSite=Strict${secure}`
}

export function clearCsrfToken() {
  if (typeof document === 'undefined') return
  // biome-ignore lint/suspicious/noDocumentCookie: as above
  document.cookie = `${name}=; Max-Age=0; Path=/; SameSite=Strict`
}
