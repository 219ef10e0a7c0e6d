import { apiFetch } from '@/core/api/apiFetch'
import type { QuizResponse } from '@/quiz/quizRecords'
import {
  type CreateDuelRequest,
  type DuelReaction,
  duelAnswerReplySchema,
  duelBlocksSchema,
  duelCodeOwnerSchema,
  duelCodeSchema,
  duelDetailSchema,
  duelFriendsSchema,
  duelListSchema,
  duelTurnSchema,
} from './duelRecords'

const root = '/api/v1/duels'
const pathOf = (id: string) => `${root}/${encodeURIComponent(id)}`

/** For what a student waits for in front of the screen. */
const promptly = { timeoutMs: 15_000 }
/** For calls that are repeated while a question's time runs. The server returns the first reply again. */
const repeatedly = { timeoutMs: 10_000 }
/** The server has the nine questions written meanwhile. */
const creationTimeoutMs = 120_000

export const fetchDuels = async () => duelListSchema.parse(await apiFetch(root, promptly))

export const fetchDuel = async (id: string) => duelDetailSchema.parse(await apiFetch(pathOf(id), promptly))

/** Charges the duel's price, so a lost answer must not simply be asked for again. */
export const createDuel = async (request: CreateDuelRequest) =>
  duelDetailSchema.parse(await apiFetch(root, { method: 'POST', body: request, timeoutMs: creationTimeoutMs }))

/** Deals the next question of the turn and starts its clock. A repeat returns the same question with less time left. */
export const nextDuelQuestion = async (id: string) =>
  duelTurnSchema.parse(await apiFetch(`${pathOf(id)}/next`, { method: 'POST', ...repeatedly }))

/** Null means that the time ran out. */
export const answerDuelQuestion = async (id: string, questionId: string, response: QuizResponse | null) =>
  duelAnswerReplySchema.parse(
    await apiFetch(`${pathOf(id)}/answer`, { method: 'POST', body: { questionId, response }, ...repeatedly }),
  )

/** With `block`, the inviter can't invite the student again. */
export const declineDuel = (id: string, block: boolean) =>
  apiFetch(`${pathOf(id)}/decline`, { method: 'POST', body: { block }, ...promptly })

export const reactToDuel = async (id: string, reaction: DuelReaction) =>
  duelDetailSchema.parse(await apiFetch(`${pathOf(id)}/react`, { method: 'POST', body: { reaction }, ...promptly }))

export const fetchDuelCode = async () => duelCodeSchema.parse(await apiFetch(`${root}/code`, promptly))

/** Returns the student whose duel code it is. */
export const findDuelCodeOwner = async (code: string) =>
  duelCodeOwnerSchema.parse(await apiFetch(`${root}/code/${encodeURIComponent(code)}`, promptly))

export const fetchDuelFriends = async () => duelFriendsSchema.parse(await apiFetch(`${root}/friends`, promptly))

export const fetchDuelBlocks = async () => duelBlocksSchema.parse(await apiFetch(`${root}/blocks`, promptly))

export const unblockDuels = (id: string) =>
  apiFetch(`${root}/blocks/${encodeURIComponent(id)}`, { method: 'DELETE', ...promptly })
