import { openInAppBrowser } from '@/core/android/inAppBrowser'

let openRoute: (route: string) => void = () => {}

/** Sets the callback that opens the app's own routes, such as "#/study". */
export function setNoticeRouteOpener(open: (route: string) => void) {
  openRoute = open
}

/** Opens the link of a notice: a route of the app, or a web address. Any other link is ignored. */
export function openNoticeUrl(url: string) {
  if (url.startsWith('/#/')) openRoute(url.slice(1))
  else if (url.startsWith('#/')) openRoute(url)
  else if (url.startsWith('https://')) openInAppBrowser(url).catch(() => {})
}
