import { exitApp, onBackButton } from '@/core/android/appLifecycle'
import { isNativeAndroid, isNativePlatform } from '@/core/android/platform'
import { closeTopDrawer } from '@/core/history/drawerHistory'
import { selectCurrentTab, useNavStack } from '@/core/nav/navStack'

// What only the app's own shell asks for: its back button, its status bar, and links that lead out of it.

/** Gives the function that ends it. */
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

/** The top sheet, the top page, then any other tab; false on the bare home tab. */
function goBackOnce(): boolean {
  if (closeTopDrawer()) return true
  const nav = useNavStack.getState()
  if (nav.stack.length > 1) nav.back()
  else if (selectCurrentTab(nav) !== 'home') nav.setTab('home')
  else return false
  return true
}

/** A foreign page must not be loaded beside the shell's bridge. */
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

/** Light signs on a dark page, and the other way round. */
export async function styleStatusBar(isDark: boolean) {
  if (!isNativePlatform()) return
  const { StatusBar, Style } = await import('@capacitor/status-bar')
  await StatusBar.setStyle({ style: isDark ? Style.Dark : Style.Light }).catch(() => {})
}
