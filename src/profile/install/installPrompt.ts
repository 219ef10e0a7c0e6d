import { isNativePlatform } from '@/core/android/platform'

/** The browser's own dialog, which it lets the page open once. */
export interface InstallPromptEvent extends Event {
  prompt(): Promise<unknown>
  userChoice: Promise<{ outcome: 'accepted' | 'dismissed' }>
}

let early: InstallPromptEvent | null = null

/**
 * Returns true if the address asks for the install screen. The browser may offer its prompt before that screen's code
 * has loaded, so it is kept from now on.
 */
export function isInstallAsked() {
  if (isNativePlatform() || new URLSearchParams(location.search).get('install') !== 'pwa') return false
  window.addEventListener('beforeinstallprompt', keepPrompt)
  return true
}

function keepPrompt(event: Event) {
  event.preventDefault()
  early = event as InstallPromptEvent
}

/** Hands over the prompt that came before the install screen, if any. From now on that screen listens itself. */
export function takeEarlyPrompt() {
  window.removeEventListener('beforeinstallprompt', keepPrompt)
  const prompt = early
  early = null
  return prompt
}
