import { isNativePlatform } from '@/core/android/platform'

/** The browser's own dialog, which it lets the page open once. */
export interface InstallPromptEvent extends Event {
  prompt(): Promise<unknown>
  userChoice: Promise<{ outcome: 'accepted' | 'dismissed' }>
}

/** Returns true if the address asks for the install screen. */
export const isInstallAsked = () => !isNativePlatform() && new URLSearchParams(location.search).get('install') === 'pwa'

let early: InstallPromptEvent | null = null

/** The browser may offer its prompt before the install screen's code has loaded. From now on it is kept for that screen. */
export const keepEarlyPrompt = () => window.addEventListener('beforeinstallprompt', keepPrompt)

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
