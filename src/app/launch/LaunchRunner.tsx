import { type QueryClient, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { hydrateRoot } from 'react-dom/client'
import { isNativePlatform } from '@/core/android/platform'
import { loadLateParts } from '@/core/launch/latePart'
import { changeLaunchState, enterLaunchStage, getLaunchState, setLaunchShare } from '@/core/launch/launchProgress'
import { settings } from '@/core/settings'
import { nextFrame } from '@/core/time/nextFrame'
import { wait } from '@/core/time/wait'
import { leaveFaultyBuild } from '../leaveFaultyBuild'
import { loadFirstPage } from '../routes'
import { installWorker, runLaunchUpdate } from './launchUpdate'
import { RunningSplash } from './RunningSplash'
import { waitForAppSettled } from './waitForAppSettled'

const longestLoadMs = 4000

let launched = false

/** Runs the launch and its splash, once per page, however often it is mounted. */
export function LaunchRunner() {
  const client = useQueryClient()
  useEffect(() => {
    if (launched) return
    launched = true
    // Hydrating reuses the splash elements of the static page, so nothing jumps when React takes over.
    hydrateRoot(document.getElementById('launch-splash')!, <RunningSplash />)
    void launch(client)
  }, [client])
  return null
}

async function launch(client: QueryClient) {
  // The page's code is fetched while the update step runs, so that a start without an update loses no time.
  const firstPage = loadFirstPage()
  const update = runLaunchUpdate().catch(error => {
    console.warn('[Launch] update step failed; opening as it is', error)
  })
  // On a slow connection the check for an update takes seconds. A browser's page that is ready before that opens. If
  // its script is missing, it went away with an older version, and only the update brings it back.
  const settled = firstPage.then(() => waitForAppSettled(client, showLoadShare))
  const isReady = firstPage.then(isThere => (isThere ? settled : update))
  const mustWait = isNativePlatform() || settings.launchPreview !== ''
  await (mustWait ? update : Promise.race([update, isReady]))
  if (getLaunchState().stage !== 'check') await update
  // The phone has all of a bundle's files, so one whose first page doesn't load is faulty.
  if (isNativePlatform()) void firstPage.then(isThere => void (isThere || leaveFaultyBuild()))
  enterLaunchStage('load')
  await Promise.race([settled, wait(longestLoadMs)])
  if (!getLaunchState().ready) changeLaunchState({ ready: true })
  // Asking for the late parts takes a weak phone a quarter of a second, in which the splash could not begin to leave.
  await nextFrame()
  // The late parts load first, because a tap may need one at any moment and the service worker downloads the whole app.
  await loadLateParts()
  installWorker().catch(() => {})
}

/** The page may settle while an update is still looked for or downloaded, and the bar shows that first. */
function showLoadShare(share: number) {
  if (getLaunchState().stage === 'load') setLaunchShare(share)
}
