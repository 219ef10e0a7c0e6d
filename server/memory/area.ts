import { randomUUID } from 'node:crypto'
import { z } from 'zod'
import type { RewardItem } from '@/core/session/records'
import { triedMobile } from '../auth/students'
import { defineArea } from '../core/area'
import { tehranDay } from '../core/clock'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { findDimension } from './dimensions'
import { openCards, profileOf } from './memoryProfile'
import type { KeptTrait } from './state'
import { studyTypes } from './studyTypes'

const valueSchema = z.object({ values: z.array(z.string()).min(1), source: z.enum(['card', 'edited']).default('card') })
const intakeSchema = z.object({ answers: z.record(z.string(), z.array(z.string())) })
const settingsSchema = z
  .object({ learning: z.boolean(), cards: z.boolean(), persona: z.string(), clear_persona: z.literal(true) })
  .partial()
const cardsQuery = z.object({
  surface: z.enum(['home', 'chat', 'deck']),
  limit: z.coerce.number().int().min(1).max(40),
})

/** Home and chat together ask no more questions on one day. */
const questionsADay = 3

const emptyMemory = (): Account['memory'] => ({
  traits: [],
  facts: [],
  asked: [],
  learning: true,
  cards: true,
  picked: null,
})

export const memoryArea = defineArea({
  name: 'memory',
  sections: [],
  newAccount: emptyMemory,
  populate: ({ accounts }) => {
    const student = accounts.byMobile(triedMobile)
    if (student) Object.assign(student.memory, knownOfTriedStudent())
  },
  routes: (routes, server) => {
    routes.get('/me/memory', c => c.json({ facts: server.signedIn(c).memory.facts }))
    routes.delete('/me/memory', c => {
      const student = server.signedIn(c)
      const { learning, cards } = student.memory
      student.memory = { ...emptyMemory(), learning, cards }
      return c.body(null, 204)
    })
    routes.get('/me/memory/profile', c => c.json(profileOf(server.signedIn(c))))

    routes.get('/me/memory/cards', c => {
      const student = server.signedIn(c)
      const query = cardsQuery.safeParse(c.req.query())
      if (!query.success) throw new Refusal(422, 'INVALID_REQUEST')
      const { surface, limit } = query.data
      const cards = openCards(server, student)
      if (surface === 'deck') return c.json({ cards: cards.slice(0, limit) })
      const today = tehranDay(server.clock.now())
      const askedToday = student.memory.asked.filter(({ day }) => day === today)
      const left = student.memory.cards ? Math.max(0, questionsADay - askedToday.length) : 0
      const fresh = cards.filter(card => !askedToday.some(({ dimension }) => dimension === card.dimension))
      return c.json({ cards: fresh.slice(0, Math.min(limit, left)) })
    })

    routes.put('/me/memory/traits/:dimension', async c => {
      const student = server.signedIn(c)
      const { values, source } = await readBody(c, valueSchema)
      const { id } = dimensionOf(c.req.param('dimension'))
      return c.json({ rewards: remember(server, student, { dimension: id, values, source }) })
    })
    routes.post('/me/memory/traits/:dimension/confirm', async c => {
      const student = server.signedIn(c)
      const { correct } = await readBody(c, z.object({ correct: z.boolean() }))
      const { id } = dimensionOf(c.req.param('dimension'))
      const guess = student.memory.traits.find(({ dimension, source }) => dimension === id && source === 'guess')
      if (guess && correct) {
        return c.json({ rewards: remember(server, student, { dimension: id, values: guess.values, source: 'card' }) })
      }
      if (guess) forget(student, id)
      return c.json({ rewards: [] })
    })
    routes.post('/me/memory/traits/:dimension/skip', c => {
      const student = server.signedIn(c)
      noteAsked(server, student, dimensionOf(c.req.param('dimension')).id)
      return c.json({ rewards: [] })
    })
    routes.delete('/me/memory/traits/:dimension', c => {
      forget(server.signedIn(c), dimensionOf(c.req.param('dimension')).id)
      return c.json({ rewards: [] })
    })

    routes.put('/me/memory/intake', async c => {
      const student = server.signedIn(c)
      const { answers } = await readBody(c, intakeSchema)
      const rewards = Object.entries(answers).flatMap(([dimension, values]) => {
        if (!findDimension(dimension) || values.length === 0) return []
        return remember(server, student, { dimension, values, source: 'intake' })
      })
      return c.json({ rewards })
    })

    routes.put('/me/memory/settings', async c => {
      const { memory } = server.signedIn(c)
      const { persona, clear_persona, ...switches } = await readBody(c, settingsSchema)
      if (persona && !studyTypes.some(({ id }) => id === persona)) throw new Refusal(422, 'UNKNOWN_STUDY_TYPE')
      Object.assign(memory, switches)
      if (persona) memory.picked = persona
      if (clear_persona) memory.picked = null
      return c.json({ rewards: [] })
    })

    routes.delete('/me/memory/:id', c => {
      const { memory } = server.signedIn(c)
      memory.facts = memory.facts.filter(({ id }) => id !== c.req.param('id'))
      return c.body(null, 204)
    })
  },
})

function dimensionOf(id: string) {
  const dimension = findDimension(id)
  if (!dimension) throw new Refusal(404, 'NOT_FOUND')
  return dimension
}

function forget({ memory }: Account, id: string) {
  memory.traits = memory.traits.filter(({ dimension }) => dimension !== id)
}

function noteAsked({ clock }: ApiServer, { memory }: Account, dimension: string) {
  const day = tehranDay(clock.now())
  memory.asked = [
    ...memory.asked.filter(entry => entry.day === day && entry.dimension !== dimension),
    { dimension, day },
  ]
}

/** Keeps an answer. Only the first one to a question earns something. */
function remember(server: ApiServer, student: Account, trait: KeptTrait): RewardItem[] {
  const { options, most } = dimensionOf(trait.dimension)
  const values = trait.values.filter(value => options.some(({ id }) => id === value)).slice(0, most)
  if (values.length === 0) throw new Refusal(422, 'UNKNOWN_ANSWER')
  forget(student, trait.dimension)
  student.memory.traits.push({ ...trait, values })
  noteAsked(server, student, trait.dimension)
  const reward = server.ledger.grant(student, 'know_me', trait.dimension)
  return reward ? [reward] : []
}

function knownOfTriedStudent(): Partial<Account['memory']> {
  const fact = (text: string, confidence: number, times_used: number) => ({
    id: randomUUID(),
    text,
    confidence,
    times_used,
  })
  return {
    traits: [
      { dimension: 'goal.focus', values: ['konkur'], source: 'card' },
      { dimension: 'habit.daily_hours', values: ['h1'], source: 'card' },
      { dimension: 'subject.weak', values: ['physics'], source: 'guess', quote: 'فیزیک رو اصلاً نمی‌فهمم' },
    ],
    facts: [
      fact('سه‌شنبه‌ها کلاس زبان داری', 0.9, 3),
      fact('با مثال عددی بهتر یاد می‌گیری', 0.7, 1),
      fact('شاید شب‌ها بهتر درس می‌خونی', 0.4, 0),
    ],
  }
}
