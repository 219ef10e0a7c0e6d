import { useEffect, useRef, useState } from 'react'
import { replacePath } from '@/core/history/router'
import { trackEvent } from '@/core/telemetry/telemetry'
import { getWorkerRegistration } from '@/core/worker/registration'
import { isIosDevice, isStandalone } from './installDevice'
import { type InstallPromptEvent, takeEarlyPrompt } from './installPrompt'

export type InstallScreenState = 'closed' | 'waiting' | 'ready' | 'prompting' | 'installed' | 'dismissed' | 'ios'

const firstState = (): InstallScreenState => {
  if (isStandalone()) return 'installed'
  return isIosDevice(navigator.userAgent, navigator.maxTouchPoints) ? 'ios' : 'waiting'
}

/** Follows the browser's installation of the web app. */
export function useInstallPrompt() {
  const [state, setState] = useState(firstState)
  const held = useRef<InstallPromptEvent | null>(null)

  useEffect(() => {
    const receive = (prompt: InstallPromptEvent) => {
      held.current = prompt
      setState('ready')
      trackEvent('pwa_install_available')
    }
    const onPrompt = (event: Event) => {
      event.preventDefault()
      receive(event as InstallPromptEvent)
    }
    const onInstalled = () => {
      held.current = null
      setState('installed')
      trackEvent('pwa_installed')
    }
    window.addEventListener('beforeinstallprompt', onPrompt)
    window.addEventListener('appinstalled', onInstalled)
    const early = takeEarlyPrompt()
    if (early) receive(early)
    // Some browsers offer no installation without a worker.
    getWorkerRegistration().catch(() => {})
    return () => {
      window.removeEventListener('beforeinstallprompt', onPrompt)
      window.removeEventListener('appinstalled', onInstalled)
    }
  }, [])

  async function install() {
    const prompt = held.current
    if (!prompt) return
    setState('prompting')
    // A prompt that can't be shown counts as dismissed, or the button would stay busy for ever.
    const isAccepted = await prompt
      .prompt()
      .then(() => prompt.userChoice)
      .then(
        ({ outcome }) => outcome === 'accepted',
        () => false,
      )
    trackEvent(isAccepted ? 'pwa_install_accepted' : 'pwa_install_dismissed')
    held.current = null
    setState(isAccepted ? 'installed' : 'dismissed')
  }

  function close() {
    const address = new URL(location.href)
    address.searchParams.delete('install')
    replacePath(address.href)
    setState('closed')
  }

  return { state, install, close }
}
