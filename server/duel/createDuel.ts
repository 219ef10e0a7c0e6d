/*
 * Makes a new duel: checks what the student may still start, finds the book and an opponent, waits
 * out the writing time, and then stores, starts and charges. There is no separate counter of
 * duels; the daily limit and the price both come from counting the stored ones. The order in
 * createDuel therefore matters, as storing a duel changes what the next count returns.
 */
import { randomUUID } from 'node:crypto'
import { setTimeout as wait } from 'node:timers/promises'
import { startOfTehranDay } from '@/core/time/tehranDays'
import type { CreateDuelRequest } from '@/duel/data/duelRecords'
import type { CatalogBook } from '@/library/data/libraryRecords'
import { velmorOf } from '../core/ledger'
import { createRandom } from '../core/random'
import { refuse } from '../core/refusal'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { findBook } from '../library/catalog'
import { drawnTopic, drawQuestions } from '../questions/questionBank'
import { presenceIdOf } from '../room/people'
import { chooseOpponent } from './opponents'
import { dailyMax, duelCost, freeDaily, questionCount } from './rules'
import type { Duel, DuelSide } from './state'
import { raisePlay, startTurn } from './turns'

/**
 * Counts the duels the student has started since midnight in Tehran, whatever became of them.
 * Invitations from others don't count, because only side 0 is compared.
 */
export function startedToday({ state, clock }: ApiServer, { id }: Account) {
  const today = startOfTehranDay(clock.now())
  return Object.values(state.duel.duels).filter(
    ({ sides, created_at }) => sides[0].account === id && created_at >= today,
  ).length
}

export const priceNow = (server: ApiServer, student: Account) =>
  startedToday(server, student) < freeDaily ? 0 : duelCost

function checkAllowance(server: ApiServer, student: Account) {
  if (startedToday(server, student) >= dailyMax) {
    throw refuse(409, 'DUEL_DAILY_MAX', 'دوئل‌های امروزت تموم شد؛ فردا دوباره!')
  }
  // Within the free allowance the price is 0, so an empty wallet passes.
  if (velmorOf(server.ledger.settle(student)) < priceNow(server, student)) {
    throw refuse(402, 'DUEL_NO_VELMOR', 'ولمورت برای این دوئل کافی نیست.')
  }
}

const choices = ['mcq', 'true_false'] as const

/** Nine questions about the chosen chapter or lesson, or about any chapter, and what they are about. */
function writeQuestions(book: CatalogBook, topicId: string | null, seed: string) {
  const chapters = book.topics.filter(({ parent_id }) => parent_id === null)
  // Without a topicId, or with one the book doesn't have, a chapter is drawn. The duel's id seeds
  // this draw and that of the questions.
  const topic = book.topics.find(({ id }) => id === topicId) ?? chapters[createRandom(seed)(0, chapters.length - 1)]
  const wanted = { from: { book: book.id, topicId: topic?.id }, count: questionCount, types: choices }
  return { scope: drawnTopic(wanted)?.label ?? '', questions: drawQuestions({ ...wanted, seed }) }
}

const newSide = (place: DuelSide['place'], player: Player): DuelSide => ({
  place,
  ...player,
  answers: [],
  dealt_at: null,
  reaction: null,
  afarin: 0,
})

interface NewDuel {
  id: string
  origin: Duel['origin']
  book: CatalogBook
  topicId: string | null
  /** The challenger first. */
  players: [Player, Player]
  price: number
}
type Player = Pick<DuelSide, 'presence_id' | 'account'>

/** Gives the challenger the first turn. Returns null for a book that has too few questions. */
export function beginDuel(server: ApiServer, { id, origin, book, topicId, players, price }: NewDuel): Duel | null {
  const { scope, questions } = writeQuestions(book, topicId, id)
  // Returns before anything is stored, so a book with too few questions leaves no trace in the
  // state.
  if (questions.length < questionCount) return null
  const duel: Duel = {
    id,
    origin,
    status: 'active',
    book: { id: book.id, label: book.short_label ?? book.label, scope },
    questions,
    sides: [newSide(0, players[0]), newSide(1, players[1])],
    turn: 0,
    deadline: 0,
    plays_at: null,
    accepted: false,
    price,
    created_at: server.clock.now(),
    finished_at: null,
    forfeit: null,
  }
  server.state.duel.duels[id] = duel
  startTurn(server, duel, duel.created_at)
  raisePlay(server, duel)
  return duel
}

/** Makes a duel in as long as the tutor takes, and charges for it only then. */
export async function createDuel(server: ApiServer, student: Account, request: CreateDuelRequest): Promise<Duel> {
  checkAllowance(server, student)
  const book = findBook(String(request.bookId))
  if (!book) throw refuse(404, 'NO_SUCH_BOOK', 'این کتاب دیگه توی کتابخونه نیست.')
  // Chosen before the wait, so a refusal comes at once and not after seconds of writing.
  const { origin, ...opponent } = chooseOpponent(server, student, request)
  const [from, to] = server.state.duel.pace.writing
  // With a pace of [3, 10] this waits between 3 and 10 seconds.
  await wait(1000 * from + Math.random() * 1000 * (to - from))

  // Another duel may have been made meanwhile.
  checkAllowance(server, student)
  const self = { presence_id: presenceIdOf(server, student), account: student.id }
  // Has to be read before beginDuel stores the duel, which would then count itself. With one free
  // duel a day, the first would cost 10 instead of 0. From the second check to the charge nothing
  // awaits, so no other call can slip in between.
  const price = priceNow(server, student)
  const { topicId } = request
  const duel = beginDuel(server, { id: randomUUID(), origin, book, topicId, players: [self, opponent], price })
  if (!duel) throw refuse(422, 'NO_QUESTIONS', 'از این کتاب هنوز نمی‌شه سؤال ساخت؛ یه کتاب دیگه انتخاب کن.')
  if (price) server.ledger.charge(student, { action: 'duel', price }, duel.id)
  return duel
}
