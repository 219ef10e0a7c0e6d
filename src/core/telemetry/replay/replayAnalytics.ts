import { settings } from '../../settings'
import { runWhenIdle } from '../../time/idle'
import { isAnalyticsEnabled, storeAnalyticsSwitch } from '../analyticsSwitch'
import { isIgnoredErrorEvent } from '../ignoredErrors'
import { copyStyleSheetsForReplay } from './styleCopies'

// A session-replay service records how the app is used. Its script comes from the service when the page is idle, and
// takes over the commands that were queued for it until then.

type Command = ((...args: unknown[]) => void) & { q?: unknown[][] }

declare global {
  interface Window {
    /** The name that the service's script gives to its command function. */
    clarity?: Command
  }
}

interface ReplaySession {
  projectId: string
  sessionId: string
  /** The service's own id of the visitor. */
  userId: string
  /** Where the recording can be watched. */
  replayUrl: string
}

const longestWaitMs = 15_000

let state: 'idle' | 'loading' | 'dead' = 'idle'
let session: ReplaySession | null = null

function command(...args: unknown[]) {
  if (state !== 'loading') return
  try {
    window.clarity?.(...args)
  } catch {}
}

export const setReplayTag = (key: string, value: string) => command('set', key, value)
export const sendReplayEvent = (name: string) => command('event', name)
export const markReplayImportant = (reason: string) => command('upgrade', reason)

export function identifyReplayUser(id: string) {
  if (id) command('identify', id)
}

export const getReplaySession = () => (state === 'loading' ? session : null)

/** Calls back when the service tells the ids of the visit. */
export function onReplaySession(listener: (session: ReplaySession) => void) {
  const receive = (metadata: unknown) => {
    const { projectId, sessionId, userId } = Object(metadata) as Partial<ReplaySession>
    if (!sessionId || !userId) return
    const project = projectId || settings.replayProject
    const replayUrl = `${settings.replayPlayer}/player/${project}/${userId}/${sessionId}`
    session = { projectId: project, sessionId, userId, replayUrl }
    try {
      listener(session)
    } catch {}
  }
  command('metadata', receive, false)
}

/** The student's switch for all usage analytics. Switched on again, they start with the next page. */
export function setAnalyticsEnabled(isOn: boolean) {
  storeAnalyticsSwitch(isOn)
  if (isOn) return
  command('stop')
  if (state === 'loading') end()
}

export function startReplayAnalytics() {
  if (state !== 'idle' || !settings.replayProject || !isAnalyticsEnabled()) return
  state = 'loading'
  try {
    window.addEventListener('error', hideIgnoredError, { capture: true })
    window.clarity ??= queueCommands()
    afterPageLoad(() => runWhenIdle(() => void loadScript().catch(end), { maxWaitMs: longestWaitMs }))
  } catch {
    end()
  }
}

function end() {
  state = 'dead'
  window.clarity = () => {}
}

function queueCommands(): Command {
  const waiting: unknown[][] = []
  return Object.assign((...args: unknown[]) => void waiting.push(args), { q: waiting })
}

/** The service reports every error of the page, also those that are known to be harmless. */
function hideIgnoredError(event: ErrorEvent) {
  if (event.target === window && isIgnoredErrorEvent(event)) event.stopImmediatePropagation()
}

function afterPageLoad(run: () => void) {
  if (document.readyState === 'complete') run()
  else window.addEventListener('load', run, { once: true })
}

async function loadScript() {
  const isLocal = ['localhost', '127.0.0.1'].includes(location.hostname)
  await copyStyleSheetsForReplay(isLocal ? settings.webAddress : null)
  if (state !== 'loading') return
  const script = document.createElement('script')
  script.async = true
  script.src = `${settings.replayScripts}/tag/${settings.replayProject}`
  script.addEventListener('error', () => {
    end()
    script.remove()
  })
  document.head.append(script)
}
