import { Capacitor } from '@capacitor/core'
import { isNativeAndroid } from '@/core/android/platform'
import { extractOtpCode, normalizeOtpCode, otpLength } from './otpCode'

// Codes of incoming messages reach the app through the Android shell and through the browser's own request. The last
// one is kept for a while: it may come before the screen that waits for it.

type CodeListener = (code: string) => void

const replayMs = 300_000

const listeners = new Set<CodeListener>()
let last: { code: string; at: number } | null = null
let isRetrieving = false

function deliver(code: string) {
  last = { code, at: Date.now() }
  for (const listener of [...listeners]) listener(code)
}

/** Tells the codes that arrive, until the returned function is called. */
export function subscribeOtpAutofill(listener: CodeListener): () => void {
  listeners.add(listener)
  if (last && Date.now() - last.at < replayMs) {
    const { code } = last
    queueMicrotask(() => {
      if (listeners.has(listener)) listener(code)
    })
  }
  retrieveFromShell()
  const request = new AbortController()
  requestFromBrowser(request.signal).then(code => {
    if (code) deliver(code)
  })
  return () => {
    listeners.delete(listener)
    request.abort()
  }
}

/** Call it when a code is about to be sent: older ones no longer count. */
export function restartOtpAutofill() {
  last = null
  retrieveFromShell()
}

export function clearOtpAutofillCode() {
  last = null
}

async function retrieveFromShell() {
  if (isRetrieving || !isNativeAndroid() || !Capacitor.isPluginAvailable('AndroidSmsRetriever')) return
  isRetrieving = true
  try {
    const { SmsRetriever } = await import('./smsRetriever')
    const code = extractOtpCode((await SmsRetriever.retrieveSms()).message)
    if (code) deliver(code)
  } catch {
    // The student can still type the code.
  } finally {
    isRetrieving = false
  }
}

async function requestFromBrowser(signal: AbortSignal): Promise<string | null> {
  if (!navigator.credentials?.get) return null
  try {
    const options = { otp: { transport: ['sms'] }, signal }
    const credential = (await navigator.credentials.get(options)) as { code?: unknown } | null
    const text = String(credential?.code ?? '')
    return extractOtpCode(text) ?? (text.length === otpLength ? normalizeOtpCode(text) : null)
  } catch {
    return null
  }
}
