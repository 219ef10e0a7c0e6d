import { randomInt, randomUUID } from 'node:crypto'
import { z } from 'zod'
import { dayMs } from '@/core/time/durations'
import type { GuestGift, Occasion, OccasionClaimResult } from '@/economy/occasions/occasionRecords'
import { defineArea } from '../core/area'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'

const storedOccasionSchema = z.object({
  slug: z.string(),
  theme: z.string(),
  title: z.string(),
  subtitle: z.string(),
  gift_label: z.string(),
  min_velmor: z.number().int(),
  max_velmor: z.number().int(),
  announce_at: z.number().nullable(),
  starts_at: z.number(),
  ends_at: z.number(),
})
export type StoredOccasion = z.infer<typeof storedOccasionSchema>

declare module '../core/state' {
  interface ServerState {
    occasions: {
      current: StoredOccasion | null
      /** The guests' draws that nobody has claimed yet. */
      draws: (GuestGift & { slug: string })[]
    }
  }
  interface Account {
    occasions: { claims: { slug: string; amount: number; src: string | null }[] }
  }
}

const claimSchema = z.object({ token: z.string().nullish(), src: z.string().max(32).nullish() })

/** Anybody can draw without an account, so the oldest draws are forgotten to keep the state from growing for ever. */
const keptDraws = 5000

const seedOccasion = (now: number): StoredOccasion => ({
  slug: 'study-fest',
  theme: 'gift',
  title: 'جشن درس‌خون‌ها',
  subtitle: 'برای همهٔ ساعت‌هایی که پای درس نشستی، یه هدیه کنار گذاشتیم.',
  gift_label: 'هدیهٔ جشن',
  min_velmor: 20,
  max_velmor: 100,
  announce_at: now - 3 * dayMs,
  starts_at: now - dayMs,
  ends_at: now + 14 * dayMs,
})

/** One seasonal gift at a time, which every account can open once. */
export const occasionsArea = defineArea({
  name: 'occasions',
  sections: [],
  seed: ({ clock }) => ({ current: seedOccasion(clock.now()), draws: [] }),
  newAccount: () => ({ claims: [] }),
  routes: (routes, server) => {
    routes.get('/occasions/current', c => c.json({ occasion: shownOccasion(server) }))

    routes.get('/me/occasion', c => {
      const student = server.signedIn(c)
      const occasion = shownOccasion(server)
      return c.json({ occasion, claimed: (occasion && claimOf(student, occasion.slug)?.amount) ?? null })
    })

    routes.post('/occasions/:slug/guest-gift', async c => {
      await readBody(c, claimSchema.pick({ src: true }))
      const occasion = findOccasion(server, c.req.param('slug'))
      requireOpen(server, occasion)
      const gift: GuestGift = { amount: drawAmount(occasion), token: randomUUID() }
      const { occasions } = server.state
      occasions.draws = [...occasions.draws, { ...gift, slug: occasion.slug }].slice(-keptDraws)
      return c.json(gift)
    })

    routes.post('/me/occasion/:slug/claim', async c => {
      const student = server.signedIn(c)
      const body = await readBody(c, claimSchema)
      return c.json(claimGift(server, student, findOccasion(server, c.req.param('slug')), body))
    })
  },
  // PATCH /control/occasion replaces the occasion with the seeded one and the given fields. DELETE leaves none.
  control: (routes, server) => {
    routes.patch('/occasion', async c => {
      const fields = await readBody(c, storedOccasionSchema.partial())
      server.state.occasions.current = { ...seedOccasion(server.clock.now()), ...fields }
      return c.json({ ok: true })
    })
    routes.delete('/occasion', c => {
      server.state.occasions.current = null
      return c.json({ ok: true })
    })
  },
})

function claimGift(
  server: ApiServer,
  student: Account,
  occasion: StoredOccasion,
  { token, src = null }: z.infer<typeof claimSchema>,
): OccasionClaimResult {
  const { slug, gift_label } = occasion
  const earlier = claimOf(student, slug)
  if (earlier) return { slug, gift_label, amount: earlier.amount, new: false }
  requireOpen(server, occasion)

  // A token that is unknown or used up gets a fresh draw. The app would send a refused one again at every start.
  const { occasions } = server.state
  const draw = occasions.draws.find(draw => draw.token === token && draw.slug === slug)
  occasions.draws = occasions.draws.filter(other => other !== draw)
  const amount = draw?.amount ?? drawAmount(occasion)
  student.occasions.claims.push({ slug, amount, src })
  server.ledger.add(student, { source: 'grant', label: gift_label, amount }, `occasion:${slug}`)
  return { slug, gift_label, amount, new: true }
}

const claimOf = (student: Account, slug: string) => student.occasions.claims.find(claim => claim.slug === slug)

const drawAmount = ({ min_velmor, max_velmor }: StoredOccasion) => randomInt(min_velmor, max_velmor + 1)

function shownOccasion({ state, clock }: ApiServer): Occasion | null {
  const { current } = state.occasions
  if (!current || clock.now() < (current.announce_at ?? current.starts_at) || clock.now() >= current.ends_at)
    return null
  return {
    ...current,
    announce_at: current.announce_at === null ? null : clock.iso(current.announce_at),
    starts_at: clock.iso(current.starts_at),
    ends_at: clock.iso(current.ends_at),
    server_time: clock.iso(),
  }
}

const refuse = (status: 404 | 410, code: string, message: string) =>
  new Refusal(status, code, { body: { detail: { message } } })

function findOccasion({ state }: ApiServer, slug: string) {
  const { current } = state.occasions
  if (current?.slug !== slug) throw refuse(404, 'OCCASION_NOT_FOUND', 'این هدیه رو پیدا نکردیم.')
  return current
}

function requireOpen({ clock }: ApiServer, { starts_at, ends_at }: StoredOccasion) {
  if (clock.now() < starts_at) throw refuse(404, 'OCCASION_NOT_FOUND', 'این هدیه هنوز باز نشده.')
  if (clock.now() >= ends_at) throw refuse(410, 'OCCASION_OVER', 'مهلت این هدیه تموم شده.')
}
