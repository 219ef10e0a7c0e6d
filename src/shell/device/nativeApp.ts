import { exitApp, onBackButton } from '@/core/android/appLifecycle'
import { isNativeAndroid, isNativePlatform } from '@/core/android/platform'
import { closeTopDrawer } from '@/core/history/drawerHistory'
import { isSheetClosing } from '@/core/history/pageHistory'
import { selectCurrentTab, useNavStack } from '@/core/nav/navStack'

// This file handles what only the native app needs: the back button, the status bar and external links.

/** Makes the status bar transparent, and handles the back button and external links. Returns its cleanup. */
export function setUpNativeApp(): () => void {
  if (!isNativePlatform()) return () => {}
  if (isNativeAndroid()) void clearStatusBar()
  const stopBack = onBackButton(() => {
    if (!goBackOnce()) void exitApp()
  })
  document.addEventListener('click', openOutside, { capture: true })
  return () => {
    stopBack()
    document.removeEventListener('click', openOutside, { capture: true })
  }
}

/** Closes the top sheet, or else the top page, or else goes to the home tab. Returns false if it is there already. */
function goBackOnce(): boolean {
  if (closeTopDrawer() || isSheetClosing()) return true
  const nav = useNavStack.getState()
  if (nav.stack.length > 1) nav.back()
  else if (selectCurrentTab(nav) !== 'home') nav.setTab('home')
  else return false
  return true
}

/** Opens external links outside the app, because a page loaded in its web view could reach the native bridge. */
function openOutside(event: MouseEvent) {
  const link = event.target instanceof Element && event.target.closest('a')
  if (!link || !isWebAddress(link.href)) return
  if (new URL(link.href).origin === location.origin && link.target !== '_blank') return
  event.preventDefault()
  window.open(link.href, '_blank', 'noopener')
}

const isWebAddress = (address: string) => /^https?:/i.test(address)

async function clearStatusBar() {
  const { StatusBar } = await import('@capacitor/status-bar')
  await Promise.allSettled([
    StatusBar.setOverlaysWebView({ overlay: true }),
    StatusBar.setBackgroundColor({ color: '#00000000' }),
  ])
}

/** Makes the status bar's icons light on the dark theme and dark on the light theme. */
export async function styleStatusBar(isDark: boolean) {
  if (!isNativePlatform()) return
  const { StatusBar, Style } = await import('@capacitor/status-bar')
  await StatusBar.setStyle({ style: isDark ? Style.Dark : Style.Light }).catch(() => {})
}
