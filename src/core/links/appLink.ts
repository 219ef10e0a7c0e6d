import { settings } from '../settings'
import { parseUrl } from './parseUrl'

type AppLinkTarget =
  /** A fragment route of the root screen. An empty hash means its start screen. */
  | { kind: 'hash'; hash: string }
  /** A separate page, with its query and fragment. */
  | { kind: 'page'; localUrl: string }

/** Returns where a link to the app's web host leads inside the app, or null if the app should not open it. */
export function parseAppLink(link: string): AppLinkTarget | null {
  const url = parseUrl(link)
  if (url?.protocol !== 'https:' || url.host !== settings.webHost) return null
  const path = url.pathname.replace(/\/{2,}/g, '/')
  if (path === '/') return { kind: 'hash', hash: url.hash }
  if (path === '/gift' || path === '/gift/') return { kind: 'hash', hash: `#/gift${url.search}` }
  if (/^\/(legal|profile)\//.test(path)) return { kind: 'page', localUrl: path + url.search + url.hash }
  return null
}
