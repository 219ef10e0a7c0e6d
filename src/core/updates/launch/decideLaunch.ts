import { decideBundle } from '../check/decideBundle'
import type { CheckResult, LaunchCheckAnswer, LaunchCheckInput } from '../check/launchCheck'

type LaunchDecision =
  | { kind: 'enter'; reason: 'offline' | 'timeout' | 'error' | 'up-to-date' | 'failed-before' }
  | { kind: 'native-required' }
  | { kind: 'reset' }
  | { kind: 'download'; version: string; forced: boolean }

/** Decides whether the app opens as it is, or what has to be done first. */
export function decideLaunch(result: CheckResult, input: LaunchCheckInput): LaunchDecision {
  if (result.kind !== 'answer') return { kind: 'enter', reason: result.kind }
  const { answer } = result
  if (isNativeRequired(answer, input)) return { kind: 'native-required' }
  const { bundle } = answer
  const choice = decideBundle(bundle, input)
  if (choice === 'none') return { kind: 'enter', reason: 'up-to-date' }
  if (choice === 'reset') return { kind: 'reset' }
  if (input.failed.includes(bundle.version)) return { kind: 'enter', reason: 'failed-before' }
  return { kind: 'download', version: bundle.version, forced: bundle.breaking }
}

function isNativeRequired({ store, native }: LaunchCheckAnswer, { flavor, installedCode }: LaunchCheckInput) {
  const offer = flavor === 'direct' ? native : store
  return Boolean(offer?.force_update) && offer!.version_code > Math.max(0, installedCode)
}
