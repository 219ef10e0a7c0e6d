import { useSyncExternalStore } from 'react'
import { handOffOpenHash } from '../links/openHash'
import {
  isRootPath,
  leaveFlow,
  leavePage,
  onHistoryMove,
  rewriteAddress,
  stepDepth,
  whenDrawerHistoryIdle,
} from './pageHistory'

/** Returns the current path, and re-renders when it changes. */
export const usePath = () => useSyncExternalStore(onHistoryMove, () => location.pathname)

/** Opens a page of the app (`/profile/security`) or a screen of the root page (`/#/study`). */
export function openPath(address: string) {
  const target = new URL(address, location.href)
  if (isRootPath() && target.pathname === '/') handOffOpenHash(target.hash)
  else leavePage(() => history.pushState(null, '', target))
}

/**
 * Opens a screen of the root page for a link or a notice that the student has tapped, whichever page is open. The account
 * and legal pages are left for it. During sign-in and onboarding it waits for their end.
 */
export function openFromOutside(route: string) {
  handOffOpenHash(route)
  if (/^\/(legal|profile)\//.test(location.pathname)) openPath('/')
}

/** Like `openPath`, but replaces the current page. On the same path it changes the query and keeps the screens. */
export function replacePath(address: string) {
  const target = new URL(address, location.href)
  if (target.pathname !== location.pathname) {
    // A step that replaces another keeps its place in the flow. The root page is no step.
    leavePage(() => history.replaceState(target.pathname === '/' ? null : { stepDepth: stepDepth() }, '', target))
  } else if (isRootPath() && target.hash && target.hash !== location.hash) handOffOpenHash(target.hash)
  else {
    if (isRootPath()) target.hash = location.hash
    rewriteAddress(target)
  }
}

/** Opens the next page of a flow such as the sign-in. Its entries are counted, so that `leaveSteps` can undo them. */
export function openStep(address: string) {
  leavePage(() => history.pushState({ stepDepth: stepDepth() + 1 }, '', address))
}

/** Replaces the whole flow with a page, so that Back finds none of its steps. Resolves when that page is open. */
export function leaveSteps(address: string) {
  return new Promise<void>(resolve => {
    leaveFlow(() => {
      history.replaceState(null, '', address)
      resolve()
    })
  })
}

/** Opens an address with a real page load. */
export function loadPage(address: string, { replace = false } = {}) {
  whenDrawerHistoryIdle(() => (replace ? location.replace(address) : location.assign(address)))
}

/** Goes back to the previous page, or to the home page if the app was opened on this one. */
export function goBack() {
  whenDrawerHistoryIdle(() => {
    const hasEarlier = window.navigation?.canGoBack ?? history.length > 1
    if (hasEarlier) history.back()
    else replacePath('/')
  })
}
