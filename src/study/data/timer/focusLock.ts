import { Capacitor, type PluginListenerHandle, registerPlugin } from '@capacitor/core'
import { z } from 'zod'
import { create } from 'zustand'
import { isNativeAndroid } from '@/core/android/platform'
import { readStored, removeStored, writeStored } from '@/core/storage/localStore'

// The Android app can pin its screen during a focus round. This module measures how long the screen really was pinned,
// which is reported to the server with the finished round.

/** The state of screen pinning, as Android reports it. */
export interface NativePinState {
  /** This is "none" when the screen is not pinned. */
  state: string
  foreground: boolean
  /** This is 0 when pinning is switched off in the system settings. */
  pinningSetting: number
}

interface FocusLock {
  start(): Promise<NativePinState>
  stop(): Promise<NativePinState>
  state(): Promise<NativePinState>
  openSettings(): Promise<void>
  addListener(event: 'change', listener: (state: NativePinState) => void): Promise<PluginListenerHandle>
}

const FocusLock = registerPlugin<FocusLock>('FocusLock')

/** Adds up the pinned time of one round. A span is one unbroken stretch of counted time. */
interface FocusLockLedger {
  sessionId: string
  /** The total length of the spans that have ended. */
  lockedMs: number
  /** When the current span began, or null while no time is being counted. */
  since: number | null
}

interface FocusLockState {
  wanted: boolean
  pin: string
  /** True while pinning has been requested but the screen is not pinned yet. */
  asking: boolean
  settingOff: boolean
  ledger: FocusLockLedger | null
}

export const useFocusLockStore = create<FocusLockState>()(() => ({
  wanted: false,
  pin: 'none',
  asking: false,
  settingOff: false,
  ledger: null,
}))

const { getState: read, setState: change } = useFocusLockStore

const ledgerKey = 'velmor.focus-lock:v1'

// A span that was still open when the page closed is dropped, because we can't know when it ended.
const storedLedger = z
  .object({ sessionId: z.string(), lockedMs: z.number() })
  .transform((ledger): FocusLockLedger => ({ ...ledger, lockedMs: Math.max(0, ledger.lockedMs), since: null }))

const currentLedger = () => read().ledger ?? readStored(ledgerKey, storedLedger)

function keepLedger(ledger: FocusLockLedger | null) {
  change({ ledger })
  if (ledger) writeStored(ledgerKey, ledger)
  else removeStored(ledgerKey)
}

function accrueLockLedger(ledger: FocusLockLedger, now: number, open: boolean): FocusLockLedger {
  const spanMs = ledger.since === null ? 0 : Math.max(0, now - ledger.since)
  return { ...ledger, lockedMs: ledger.lockedMs + spanMs, since: open ? now : null }
}

function closeSpan() {
  const ledger = currentLedger()
  if (ledger) keepLedger(accrueLockLedger(ledger, Date.now(), false))
}

const newLedger = (sessionId: string): FocusLockLedger => ({ sessionId, lockedMs: 0, since: null })

function lockedMs(ledger: FocusLockLedger | null, sessionId: string | null, now: number) {
  return ledger && sessionId === ledger.sessionId ? accrueLockLedger(ledger, now, false).lockedMs : 0
}

export const focusLockedSeconds = (sessionId: string | null, now = Date.now()) =>
  Math.floor(lockedMs(currentLedger(), sessionId, now) / 1000)

/** Returns the share of a round for which the screen was pinned, from 0 to 1. */
export function focusLockShare(
  ledger: FocusLockLedger | null,
  sessionId: string | null,
  durationSeconds: number,
  now = Date.now(),
) {
  return durationSeconds > 0 ? Math.min(1, lockedMs(ledger, sessionId, now) / 1000 / durationSeconds) : 0
}

export const isFocusLockAvailable = () => isNativeAndroid() && Capacitor.isPluginAvailable('FocusLock')

const isSettingOff = ({ state, pinningSetting }: NativePinState) => state === 'none' && pinningSetting === 0

export async function startFocusLock(sessionId: string | null) {
  if (!isFocusLockAvailable()) return
  const ledger = currentLedger()
  if (sessionId && ledger?.sessionId !== sessionId) keepLedger(newLedger(sessionId))
  else change({ ledger })
  change({ wanted: true, asking: true, settingOff: false })
  try {
    const pinned = await FocusLock.start()
    change({ pin: pinned.state, settingOff: isSettingOff(pinned) })
  } catch {
    change({ wanted: false, asking: false })
  }
}

async function releasePin() {
  try {
    change({ pin: (await FocusLock.stop()).state })
  } catch {
    // The error can be ignored, because the next state report from the plugin corrects `pin`.
  }
}

export async function stopFocusLock() {
  closeSpan()
  const { wanted, pin } = read()
  change({ wanted: false, asking: false })
  if (isFocusLockAvailable() && (wanted || pin !== 'none')) await releasePin()
}

export async function openFocusLockSettings() {
  if (isFocusLockAvailable()) await FocusLock.openSettings().catch(() => {})
}

const pollEveryMs = 2000

/**
 * Watches the screen pinning during a round and adds the pinned time to the ledger. Time is only added if `counting` is
 * true, which means that the focus phase is running. Calls `onPinned` when the screen becomes pinned, and `onBroken`
 * when the student unpins it or leaves the app. Returns its cleanup.
 */
export function watchFocusLock(
  sessionId: string | null,
  counting: boolean,
  onBroken: () => void,
  onPinned: () => void = () => {},
): () => void {
  if (!isFocusLockAvailable()) return () => {}
  let stopped = false
  let wasPinned = read().pin !== 'none'
  let changes: PluginListenerHandle | undefined

  function report(pinned: NativePinState) {
    if (stopped) return
    const now = Date.now()
    const { wanted, asking, ledger } = read()
    const isPinned = pinned.state !== 'none'
    const active = isPinned && pinned.foreground && !document.hidden
    change({ pin: pinned.state, asking: asking && !isPinned, settingOff: isSettingOff(pinned) })

    const ofRound = wanted && sessionId && ledger?.sessionId !== sessionId ? newLedger(sessionId) : ledger
    if (ofRound && ofRound.sessionId === sessionId)
      keepLedger(accrueLockLedger(ofRound, now, wanted && active && counting))

    if (active) {
      if (!wasPinned && wanted) onPinned()
      wasPinned = true
    } else if (wanted && wasPinned) {
      wasPinned = false
      change({ wanted: false, asking: false })
      if (isPinned) void releasePin()
      onBroken()
    }
  }

  const poll = () => {
    FocusLock.state().then(report, () => {})
  }
  poll()
  const polling = setInterval(poll, pollEveryMs)
  document.addEventListener('visibilitychange', poll)
  FocusLock.addListener('change', report).then(
    handle => {
      if (stopped) void handle.remove()
      else changes = handle
    },
    () => {},
  )

  return () => {
    stopped = true
    clearInterval(polling)
    document.removeEventListener('visibilitychange', poll)
    void changes?.remove()
    closeSpan()
  }
}
