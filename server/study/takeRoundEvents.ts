import { z } from 'zod'
import { clamp } from '@/core/clamp'
import { lenientTextOrNull } from '@/core/records/lenientFields'
import type { RewardItem } from '@/core/session/records'
import { stopwatchCapSeconds, timerModes } from '@/study/data/records/preferences'
import { createIdleTimer, timerBlocks } from '@/study/data/records/timer'
import { isInCheckinWindow, rewardRounds } from '@/study/data/timer/timerEngine'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { focusRulesOf, roundReward } from './focusRules'
import type { Round } from './state'
import { historyTime, type StudyEvent } from './studyEvent'

const seconds = z.number().min(0).transform(Math.floor)
/** All that focus events say; each kind names its part. */
const payloadSchema = z.object({
  mode: z.enum(timerModes).catch('pomodoro'),
  task_id: lenientTextOrNull,
  book_id: z.int().nullable().catch(null),
  topic_id: lenientTextOrNull,
  planned_seconds: seconds.pipe(z.int().min(60)).optional().catch(undefined),
  elapsed_seconds: seconds.catch(0),
  locked_seconds: seconds.catch(0),
  block: z.int().min(1).catch(0),
  rounds: z.int().min(0).optional().catch(undefined),
})
type Payload = z.output<typeof payloadSchema>

const isOpen = ({ status }: Round) => status === 'running' || status === 'paused'

/** The focus rounds and the timer. A round counts once, however many events or windows report its end. */
export function takeRoundEvents(
  server: ApiServer,
  student: Account,
  events: StudyEvent[],
  tellReward: (reward: RewardItem | null) => void,
) {
  const { study } = student
  for (const event of events) {
    if (event.type === 'timer.snapshot') {
      const isNewer = Number(event.payload.updatedAt) >= Number(study.timer?.updatedAt ?? 0)
      if (isNewer) study.timer = event.payload
      continue
    }
    const at = historyTime(event, student, server.clock.now())
    const payload = payloadSchema.parse(event.payload)
    const round = (study.rounds[event.entity_id] ??= newRound(payload, at))
    if (event.type === 'focus.start') startRound(round, payload, at, Object.values(study.rounds))
    else if (round.status === 'completed' || round.status === 'cancelled') continue
    else changeRound(student, round, event.type, payload, at)

    if (event.type === 'focus.complete') {
      tellReward(rewardRound(server, student, event.entity_id, payload.locked_seconds))
    }
  }
  server.pulse.raise(student, 'study')
}

const planOf = ({ mode, task_id, book_id, topic_id, planned_seconds }: Payload) => ({
  mode,
  task_id,
  book_id,
  topic_id,
  // No timer runs for longer than the stopwatch can.
  planned_seconds: mode === 'stopwatch' ? stopwatchCapSeconds : Math.min(planned_seconds ?? 1500, stopwatchCapSeconds),
})

function newRound(payload: Payload, at: number): Round {
  return {
    status: 'running',
    ...planOf(payload),
    is_assumed: true,
    elapsed_seconds: 0,
    started_at: at,
    segment_started_at: at,
    completed_at: null,
    checked_blocks: 0,
    rounds: 0,
  }
}

/** The start may arrive after other events of its round. It then only adds what they could not say. */
function startRound(round: Round, payload: Payload, at: number, all: Round[]) {
  if (round.is_assumed) Object.assign(round, planOf(payload), { started_at: at })
  delete round.is_assumed
  supersedeEarlier(all)
}

/** A student studies in one place at a time: the round begun last goes on. */
function supersedeEarlier(rounds: Round[]) {
  const open = rounds.filter(isOpen).sort((a, b) => a.started_at - b.started_at)
  for (const round of open.slice(0, -1)) round.status = 'superseded'
}

function changeRound(student: Account, round: Round, type: string, payload: Payload, at: number) {
  if (type === 'focus.checkin') {
    round.checked_blocks = Math.max(round.checked_blocks, payload.block)
    return
  }
  if (type === 'focus.pause' && isFalselyMissed(student, round, payload.elapsed_seconds, at)) return
  // A length that is only assumed must not cut the round.
  if (round.is_assumed)
    round.planned_seconds = clamp(payload.elapsed_seconds, round.planned_seconds, stopwatchCapSeconds)
  round.elapsed_seconds = Math.min(payload.elapsed_seconds, round.planned_seconds)
  // Resuming at a check-in confirms it.
  if (type === 'focus.resume' && isInCheckinWindow(timerOf(student, round))) round.checked_blocks++
  round.segment_started_at = type === 'focus.resume' ? at : null
  if (type === 'focus.complete') {
    round.status = 'completed'
    round.completed_at = at
    round.rounds = payload.rounds ?? rewardRounds(timerOf(student, round), round.elapsed_seconds)
  } else if (type === 'focus.cancel') {
    round.status = 'cancelled'
  } else if (isOpen(round)) {
    round.status = type === 'focus.resume' ? 'running' : 'paused'
  }
}

/**
 * A device that has not heard of a confirmation turns the stopwatch back exactly to that check-in. The student's own
 * pause may fall on that second too, but it turns nothing back.
 */
function isFalselyMissed(student: Account, round: Round, elapsedSeconds: number, at: number) {
  const { mode, checked_blocks, elapsed_seconds, segment_started_at } = round
  const reachedSeconds = elapsed_seconds + (at - (segment_started_at ?? at)) / 1000
  if (reachedSeconds < elapsedSeconds + 2) return false
  const block = elapsedSeconds / (60 * focusRulesOf(student).checkin_minutes)
  return mode === 'stopwatch' && Number.isInteger(block) && block >= 1 && block <= checked_blocks
}

const timerOf = (student: Account, round: Round) => ({
  ...createIdleTimer(),
  ...timerBlocks(focusRulesOf(student)),
  mode: round.mode,
  durationSeconds: round.planned_seconds,
  elapsedSeconds: round.elapsed_seconds,
  checkedBlocks: round.checked_blocks,
})

function rewardRound({ ledger }: ApiServer, student: Account, id: string, locked: number) {
  const { mode, rounds, elapsed_seconds: elapsed } = student.study.rounds[id]!
  const focusRules = focusRulesOf(student)
  if (elapsed < 60 * focusRules.min_reward_minutes) return null
  const blocks = mode === 'countdown' ? Math.min(rounds, Math.floor(elapsed / 60 / focusRules.block_minutes)) : rounds
  if (!blocks) return null
  const share = Math.min(1, locked / elapsed)
  const doubled = 100 * share >= focusRules.lock_full_percent ? 1 : share
  const amount = (focusRules.block_afarin[mode] ?? 0) * blocks * (1 + (focusRules.lock_multiplier - 1) * doubled)
  return ledger.grant(student, roundReward[mode], id, { amount: Math.round(amount) })
}
