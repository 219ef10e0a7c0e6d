import type { QueryClient } from '@tanstack/react-query'
import { sessionQuery } from '@/auth/session/sessionQuery'
import { getDistributionChannel, getInstallStore } from '@/core/android/platform'
import { getAllFlags, subscribeFlags } from '@/core/flags/featureFlags'
import { useNavStack } from '@/core/nav/navStack'
import type { Session } from '@/core/session/records'
import { setReporterTag, setReporterUser, startErrorReporter } from '@/core/telemetry/errorReporter'
import { describeErrorReason, isIgnoredErrorEvent, isIgnoredErrorText } from '@/core/telemetry/ignoredErrors'
import { identifyReplayUser, onReplaySession, startReplayAnalytics } from '@/core/telemetry/replay/replayAnalytics'
import { connectTelemetry, setTelemetryTag, trackEvent, trackImportantEvent } from '@/core/telemetry/telemetry'
import { telemetrySink } from '@/core/telemetry/telemetrySink'
import { setUsageEventUser } from '@/core/telemetry/usageEvents'
import { acquisitionTag, hasPendingInvite, walletTag } from './accountTags'
import { deviceConnection, deviceTags } from './deviceTags'
import { screenNameOf } from './screenName'

/**
 * Starts the telemetry and keeps its tags current. An app from a store starts it only once a student has signed in.
 * Returns its cleanup, after which nothing starts any more.
 */
export function runTelemetrySession(client: QueryClient): () => void {
  const runEarlierCalls = connectTelemetry(telemetrySink)
  const lastTags = new Map<string, string>()
  let hasStarted = false
  let hasLeft = false
  let isFromStore = true
  let wasInvited = false
  let lastUser: string | null | undefined
  let lastScreen: string | undefined

  function setChangedTag(key: string, value: string | undefined) {
    if (value === undefined || lastTags.get(key) === value) return
    lastTags.set(key, value)
    setTelemetryTag(key, value)
  }

  function start() {
    if (hasStarted || hasLeft) return
    hasStarted = true
    startReplayAnalytics()
    startErrorReporter()
    onReplaySession(({ replayUrl }) => setReporterTag('clarity_replay', replayUrl))
    for (const tag of deviceTags()) setTelemetryTag(...tag)
    void getDistributionChannel().then(channel => setTelemetryTag('channel', channel))
    wasInvited = hasPendingInvite()
    checkUser()
    // These wait for the student, because an event without one is not counted.
    runEarlierCalls()
    checkScreen()
    checkAccount()
    checkFlags()
  }

  function checkUser() {
    const session = client.getQueryData(sessionQuery.queryKey)
    const id = session?.user.id ?? null
    if (!hasStarted) {
      if (id !== null && isFromStore) start()
      return
    }
    if (id === lastUser) return
    lastUser = id
    setReporterUser(id)
    setUsageEventUser(id)
    if (!session) return setTelemetryTag('signed_in', 'no')
    identifyReplayUser(session.user.id)
    tagStudent(session)
  }

  function checkScreen() {
    const top = useNavStack.getState().stack.at(-1)
    if (!hasStarted || !top) return
    const screen = screenNameOf(top)
    if (screen === lastScreen) return
    lastScreen = screen
    trackEvent(`view_${screen}`)
    setTelemetryTag('screen', screen)
    if ('book' in top) setTelemetryTag('book', top.book.title)
  }

  function checkAccount() {
    if (!hasStarted) return
    setChangedTag('velmor', walletTag(client))
    setChangedTag('acq', acquisitionTag(client, wasInvited))
  }

  function checkFlags() {
    if (!hasStarted) return
    for (const [flag, isOn] of Object.entries(getAllFlags())) setChangedTag(`ff_${flag}`, isOn ? 'on' : 'off')
  }

  void getInstallStore().then(store => {
    isFromStore = store !== null
    if (isFromStore) checkUser()
    else start()
  })
  const cleanups = [
    client.getQueryCache().subscribe(event => {
      checkUser()
      const isAccount = ['velmor', 'campaign-offer'].includes(String(event.query.queryKey[0]))
      if (isAccount && event.type === 'updated' && event.action.type === 'success') checkAccount()
    }),
    useNavStack.subscribe(checkScreen),
    subscribeFlags(checkFlags),
    watchPage(),
  ]
  return () => {
    hasLeft = true
    for (const cleanup of cleanups) cleanup()
  }
}

function tagStudent({ user, onboarding_required }: Session) {
  setTelemetryTag('signed_in', 'yes')
  setTelemetryTag('onboarding', onboarding_required ? 'required' : 'done')
  if (user.education_stage) setTelemetryTag('stage', user.education_stage)
  if (user.grade_id !== null) setTelemetryTag('grade', String(user.grade_id))
  if (user.major_id !== null) setTelemetryTag('major', String(user.major_id))
}

/** Tracks the network and the errors that nobody caught. */
function watchPage() {
  const listening = new AbortController()
  const { signal } = listening
  let isOffline = false
  const noteOffline = () => {
    isOffline = true
    setTelemetryTag('went_offline', 'yes')
    trackEvent('net_offline')
  }
  const noteOnline = () => {
    // The app dispatches this event too, when a line that was dead but connected is answering again.
    if (isOffline) trackEvent('net_online')
    isOffline = false
  }
  window.addEventListener('offline', noteOffline, { signal })
  window.addEventListener('online', noteOnline, { signal })
  window.addEventListener(
    'error',
    event => {
      if (!isIgnoredErrorEvent(event)) trackImportantEvent('js_error')
    },
    { signal },
  )
  window.addEventListener(
    'unhandledrejection',
    ({ reason }) => {
      if (!isIgnoredErrorText(describeErrorReason(reason))) trackImportantEvent('js_error')
    },
    { signal },
  )
  const connection = deviceConnection()
  connection?.addEventListener(
    'change',
    () => {
      if (connection.effectiveType) setTelemetryTag('net', connection.effectiveType)
    },
    { signal },
  )
  if (!navigator.onLine) noteOffline()
  return () => listening.abort()
}
