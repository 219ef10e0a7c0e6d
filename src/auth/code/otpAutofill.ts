import { Capacitor } from '@capacitor/core'
import { isNativeAndroid } from '@/core/android/platform'
import { createEmitter } from '@/core/emitter'
import { extractOtpCode, normalizeOtpCode, otpLength } from './otpCode'

// Codes of incoming messages reach the app through the Android shell and through the browser's own request. The last
// one is kept for a while: it may come before the screen that waits for it.

type CodeListener = (code: string) => void

const replayMs = 300_000

const codes = createEmitter<string>()
let last: { code: string; at: number } | null = null
let isRetrieving = false

function deliver(code: string) {
  last = { code, at: Date.now() }
  codes.emit(code)
}

/** Calls the listener with each code that arrives. Returns its cleanup. */
export function subscribeOtpAutofill(listener: CodeListener): () => void {
  const unsubscribe = codes.subscribe(listener)
  if (last && Date.now() - last.at < replayMs) {
    const { code } = last
    queueMicrotask(() => {
      if (!request.signal.aborted) listener(code)
    })
  }
  retrieveFromShell()
  const request = new AbortController()
  requestFromBrowser(request.signal).then(code => {
    if (code) deliver(code)
  })
  return () => {
    unsubscribe()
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
