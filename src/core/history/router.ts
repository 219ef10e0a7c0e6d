import { useSyncExternalStore } from 'react'
import { handOffOpenHash } from '../links/openHash'
import { isRootPath, leavePage, onHistoryMove, rewriteAddress, whenDrawerHistoryIdle } from './pageHistory'

/** Returns the current path, and re-renders when it changes. */
export const usePath = () => useSyncExternalStore(onHistoryMove, () => location.pathname)

/** Returns the current query string with its `?`, or an empty string. */
export const useSearch = () => useSyncExternalStore(onHistoryMove, () => location.search)

/** Opens a page of the app (`/profile/security`) or a screen of the root page (`/#/study`). */
export function openPath(address: string) {
  const target = new URL(address, location.href)
  if (isRootPath() && target.pathname === '/') handOffOpenHash(target.hash)
  else leavePage(() => history.pushState(null, '', target))
}

/** Like `openPath`, but replaces the current page. On the same path it changes the query and keeps the screens. */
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

/** Goes back to the previous page, or to the home page if the app was opened on this one. */
export function goBack() {
  const hasEarlier = window.navigation?.canGoBack ?? history.length > 1
  if (hasEarlier) whenDrawerHistoryIdle(() => history.back())
  else replacePath('/')
}
