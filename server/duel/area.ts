/*
 * Answers the students' calls about duels, and keeps time for duels nobody is asking about. A
 * student route signs the caller in, has settleDuels bring due turns up to date where it reads a
 * duel, and then leaves the move to the functions that create, deal, grade or close. Duels live in
 * server.state.duel, shared by both sides, while the invitation code and the blocks belong to the
 * account. What goes back is built from the caller's own side, so the two students get different
 * views of one duel. The control routes change the pace or a deadline for tests.
 */
import { randomUUID } from 'node:crypto'
import type { Context } from 'hono'
import { z } from 'zod'
import { type DuelCodeOwner, type DuelList, duelReactions } from '@/duel/data/duelRecords'
import { quizResponseSchema } from '@/quiz/quizRecords'
import { defineArea } from '../core/area'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { rewardRules } from '../economy/rules'
import { personOf } from '../room/people'
import { createDuel, priceNow, startedToday } from './createDuel'
import { duelDetail, duelSummary } from './duelViews'
import { answerQuestion, dealQuestion } from './moves'
import { duelsOf, findCodeOwner, friendsOf, newDuelCode } from './opponents'
import { otherSide, playerOf, sideOf } from './players'
import { dailyMax, duelCost, freeDaily, minCorrect, secondsFor } from './rules'
import { seedDuels } from './seedDuels'
import { close, raisePlay, settleDuels } from './turns'

const requestSchema = z.object({
  bookId: z.int(),
  topicId: z.string().nullable(),
  presenceId: z.string().nullable(),
  code: z.string().nullable(),
  friend: z.string().nullable(),
  random: z.boolean(),
})
/**
 * A null response is valid: it is an answer in which the student chose nothing.
 */
const answerSchema = z.object({ questionId: z.string(), response: quizResponseSchema.nullable() })
const secondsSchema = z.tuple([z.int().min(0), z.int().min(0)])
/**
 * Partial, so a call can change one pace and leave the other. A null opponent is a value to store,
 * not a missing key.
 */
const paceSchema = z.object({ writing: secondsSchema, opponent: secondsSchema.nullable() }).partial()

/**
 * The active duels are split by myTurn and listed in full. Declined and expired duels count as
 * finished here, and only 20 of that group are sent.
 */
function listOf(server: ApiServer, student: Account): DuelList {
  const summaries = duelsOf(server, student).map(({ duel, side }) => duelSummary(server, duel, side))
  const active = summaries.filter(({ status }) => status === 'active')
  return {
    yourTurn: active.filter(({ myTurn }) => myTurn),
    waiting: active.filter(({ myTurn }) => !myTurn),
    finished: summaries.filter(({ status }) => status !== 'active').slice(0, 20),
    startedToday: startedToday(server, student),
    dailyMax,
    enabled: true,
    price: priceNow(server, student),
    cost: duelCost,
    secondsMcq: secondsFor.mcq,
    secondsTrueFalse: secondsFor.true_false,
    freeDaily,
    openLeft: dailyMax,
    winAfarin: rewardRules.duel_win.amount,
    drawAfarin: rewardRules.duel_draw.amount,
    minCorrect,
    myAvatar: personOf(server, student).avatar,
  }
}

export const duelArea = defineArea({
  name: 'duel',
  sections: ['play'],
  // Both paces are ranges in seconds: questions take 3 to 10 to write, and an opponent's turn 20
  // to 60.
  seed: () => ({ duels: {}, pace: { writing: [3, 10], opponent: [20, 60] } }),
  newAccount: (_account, server) => ({ code: newDuelCode(server), blocks: [] }),
  populate: seedDuels,
  routes: (routes, server) => {
    // What becomes due has to reach students who are only waiting for a notice.
    setInterval(() => settleDuels(server), 1000).unref()

    // Every route for a single duel starts here. Settling comes before the lookup, because the
    // timer may be up to a second behind and a move must not land in a turn that is already over.
    // A missing duel and one in which the student has no side get the same 404, so the answer
    // doesn't reveal that the duel exists.
    function openDuel(c: Context) {
      const student = server.signedIn(c)
      settleDuels(server)
      const duel = server.state.duel.duels[c.req.param('id') ?? '']
      const side = duel && sideOf(duel, student)
      if (!side) throw new Refusal(404, 'NOT_FOUND')
      return { student, duel, side }
    }

    // The fixed paths below, such as /duels/code and /duels/friends, have to be registered before
    // /duels/:id. Hono tries routes in order and would otherwise take "code" for an id.
    routes.get('/duels', c => {
      const student = server.signedIn(c)
      settleDuels(server)
      return c.json(listOf(server, student))
    })
    routes.post('/duels', async c => {
      const student = server.signedIn(c)
      // Answers only after the writing time has passed. The caller made the duel, so hers is side
      // 0.
      const duel = await createDuel(server, student, await readBody(c, requestSchema))
      return c.json(duelDetail(server, duel, duel.sides[0]))
    })

    routes.get('/duels/code', c => {
      const { duel, economy } = server.signedIn(c)
      // Whoever is new to the app also counts as invited by the student.
      const query = new URLSearchParams({ duel: duel.code, ref: economy.invite_code })
      return c.json({ code: duel.code, link: `${new URL(c.req.url).origin}/?${query}` })
    })
    routes.get('/duels/code/:code', c => {
      const owner = findCodeOwner(server, server.signedIn(c), c.req.param('code'))
      const { first_name: firstName, avatar } = personOf(server, owner)
      return c.json({ code: owner.duel.code, firstName, avatar } satisfies DuelCodeOwner)
    })
    routes.get('/duels/friends', c => c.json(friendsOf(server, server.signedIn(c))))

    routes.get('/duels/blocks', c =>
      c.json(server.signedIn(c).duel.blocks.map(({ id, first_name: firstName }) => ({ id, firstName }))),
    )
    routes.delete('/duels/blocks/:id', c => {
      const { duel } = server.signedIn(c)
      // An unknown id leaves the list as it was and still gets 204, so the call can be repeated.
      duel.blocks = duel.blocks.filter(({ id }) => id !== c.req.param('id'))
      return c.body(null, 204)
    })

    routes.get('/duels/:id', c => {
      const { duel, side } = openDuel(c)
      return c.json(duelDetail(server, duel, side))
    })
    routes.post('/duels/:id/next', c => {
      const { duel, side } = openDuel(c)
      return c.json(dealQuestion(server, duel, side))
    })
    routes.post('/duels/:id/answer', async c => {
      const { duel, side } = openDuel(c)
      return c.json(answerQuestion(server, duel, side, await readBody(c, answerSchema)))
    })
    routes.post('/duels/:id/react', async c => {
      const { duel, side } = openDuel(c)
      side.reaction = (await readBody(c, z.object({ reaction: z.enum(duelReactions) }))).reaction
      raisePlay(server, duel)
      return c.json(duelDetail(server, duel, side))
    })
    routes.post('/duels/:id/decline', async c => {
      const { student, duel, side } = openDuel(c)
      const { block } = await readBody(c, z.object({ block: z.boolean() }))
      // It may come again, because its answer was lost.
      if (duel.status === 'active') {
        // Only the invited side can decline, and only before accepting. A duel that is no longer
        // active skips this check, so a repeated call reaches the 204 below.
        if (side.place === 0 || duel.accepted) throw new Refusal(409, 'NOT_INVITED')
        close(server, duel, 'declined', server.clock.now())
      }
      const { presence_id } = otherSide(duel, side)
      const { blocks } = student.duel
      // Compares presence_id, since the block's own id is new each time. A repeated decline
      // therefore adds no second entry.
      if (block && !blocks.some(other => other.presence_id === presence_id)) {
        const { firstName: first_name } = playerOf(server, otherSide(duel, side), side)
        blocks.push({ id: randomUUID(), presence_id, first_name })
      }
      return c.body(null, 204)
    })
  },
  control: (routes, server) => {
    // Sets how many seconds the writing of questions and an opponent's turn take. Without an opponent's, none comes.
    routes.patch('/duels', async c => {
      Object.assign(server.state.duel.pace, await readBody(c, paceSchema))
      return c.json({ ok: true })
    })
    // Lets the time of the current turn run out.
    routes.post('/duels/:id/expire', c => {
      const duel = server.state.duel.duels[c.req.param('id')]
      if (!duel) throw new Refusal(404, 'NOT_FOUND')
      duel.deadline = server.clock.now()
      // Settles at once, so the caller sees the outcome without waiting for the timer.
      settleDuels(server)
      return c.json({ ok: true })
    })
  },
})
