import { useSyncExternalStore } from 'react'
import { handOffOpenHash } from '../links/openHash'
import { isRootPath, leavePage, onHistoryMove, rewriteAddress, whenDrawerHistoryIdle } from './pageHistory'

/** The path of the page shown. */
export const usePath = () => useSyncExternalStore(onHistoryMove, () => location.pathname)

/** The query of the page shown, with its `?`, or empty. */
export const useSearch = () => useSyncExternalStore(onHistoryMove, () => location.search)

/** Opens a page of the app (`/profile/security`) or a screen of the root page (`/#/study`). */
export function openPath(address: string) {
  const target = new URL(address, location.href)
  if (isRootPath() && target.pathname === '/') handOffOpenHash(target.hash)
  else leavePage(() => history.pushState(null, '', target))
}

/** As openPath, but in place of the page shown. On the same path it changes the query, and the open screens stay. */
export function replacePath(address: string) {
  const target = new URL(address, location.href)
  if (target.pathname !== location.pathname) leavePage(() => history.replaceState(null, '', target))
  else if (isRootPath() && target.hash && target.hash !== location.hash) handOffOpenHash(target.hash)
  else {
    if (isRootPath()) target.hash = location.hash
    rewriteAddress(target)
  }
}

/** Opens an address with a real page load. */
export function loadPage(address: string) {
  whenDrawerHistoryIdle(() => location.assign(address))
}

/** Back to the page before; home when the app was opened on this one. */
export function goBack() {
  const hasEarlier = window.navigation?.canGoBack ?? history.length > 1
  if (hasEarlier) whenDrawerHistoryIdle(() => history.back())
  else replacePath('/')
}
