import { z } from 'zod'
import { avatarItems } from '@/avatar/data/lookItems'
import { minuteMs } from '@/core/time/durations'
import { startOfTehranDay } from '@/core/time/tehranDays'
import { cheerKinds } from '@/study/room/data/cheers'
import { triedMobile } from '../auth/students'
import { defineArea } from '../core/area'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { cheerInbox, markCheersSeen, sendCheer } from './cheers'
import { closeYesterday } from './closeDays'
import { largestCrowd, lookOf, usualCrowd } from './crowdStudents'
import { leagueState } from './league'
import { accountOfPresence, crowdPersonOf, everybody, presenceIdOf } from './people'
import { presenceList, raceBoard } from './raceBoard'
import { roomCard } from './roomCard'
import './state'

const whole = z.coerce.number().int()
const pageOf = (limit: number) => z.object({ offset: whole.min(0).catch(0), limit: whole.min(1).max(100).catch(limit) })
const personSchema = z.object({ presence_id: z.string() })

/** The study room: who studies now, today's race, the week's league, and what students do to each other there. */
export const roomArea = defineArea({
  name: 'room',
  sections: ['play'],
  seed: ({ clock }) => ({
    crowd_size: usualCrowd,
    cheers: [],
    reports: [],
    closed_until: startOfTehranDay(clock.now()),
    yesterday: null,
  }),
  newAccount: () => ({ hidden: [], tier: 0, result: null, podiums: 0 }),
  populate: server => {
    const [student, ...friends] = server.accounts.all()
    if (student?.mobile !== triedMobile) return
    student.room.tier = 1
    // With the look that new accounts have, they couldn't be told apart.
    for (const { mobile, profile, study } of friends) {
      if (profile.gender) study.preferences.avatar = lookOf(profile.gender, mobile)
    }
    // What they wear is theirs, also after they have put on something else.
    for (const { economy, study } of [student, ...friends]) {
      economy.shop_items = [...new Set([...economy.shop_items, ...avatarItems(study.preferences.avatar)])]
    }
    closeYesterday(server)
    const cheer = { to: presenceIdOf(server, student), seen: false }
    const now = server.clock.now()
    for (const [index, kind] of (['clap', 'fire'] as const).entries()) {
      const at = now - (50 - 20 * index) * minuteMs
      server.state.room.cheers.push({ ...cheer, from: friends[index]!.id, kind, at })
    }
  },
  routes: (routes, server) => {
    routes.get('/public/study-room', c => c.json({ here: everybody(server).filter(isHere).length }))

    routes.get('/study/presence', c =>
      c.json(presenceList(server, server.signedIn(c), pageOf(50).parse(c.req.query()))),
    )
    routes.get('/study/board', c => c.json(raceBoard(server, server.signedIn(c), pageOf(30).parse(c.req.query()))))

    routes.get('/study/league', c => c.json(leagueState(server, server.signedIn(c))))
    routes.post('/study/league/result/seen', async c => {
      const { room } = server.signedIn(c)
      const { week } = await readBody(c, z.object({ week: z.string() }))
      if (room.result?.week === week) room.result = null
      return c.body(null, 204)
    })

    routes.get('/study/room/card/:id', c => c.json(roomCard(server, server.signedIn(c), c.req.param('id'))))

    routes.post('/study/room/hidden', async c => {
      const student = server.signedIn(c)
      return c.json(hide(server, student, (await readBody(c, personSchema)).presence_id))
    })
    routes.delete('/study/room/hidden', c => {
      server.signedIn(c).room.hidden = []
      return c.json({ hidden_count: 0 })
    })
    routes.post('/study/room/reports', async c => {
      const student = server.signedIn(c)
      const { presence_id, reason } = await readBody(
        c,
        personSchema.extend({ reason: z.enum(['name', 'avatar', 'other']) }),
      )
      const answer = hide(server, student, presence_id)
      server.state.room.reports.push({ from: student.id, presence_id, reason, at: server.clock.now() })
      return c.json(answer)
    })

    routes.get('/study/room/cheers', c => c.json(cheerInbox(server, server.signedIn(c))))
    routes.post('/study/room/cheers', async c => {
      const student = server.signedIn(c)
      const { presence_id, kind } = await readBody(c, personSchema.extend({ kind: z.enum(cheerKinds) }))
      return c.json(sendCheer(server, student, presence_id, kind))
    })
    routes.post('/study/room/cheers/seen', c => {
      const student = server.signedIn(c)
      markCheersSeen(server, student)
      return c.json(cheerInbox(server, student))
    })
  },
  // POST /control/crowd {size}: how many simulated students there are. A reset brings back the usual sixty.
  control: (routes, server) => {
    routes.post('/crowd', async c => {
      const { size } = await readBody(c, z.object({ size: z.int().min(0).max(largestCrowd) }))
      server.state.room.crowd_size = size
      return c.json({ ok: true })
    })
  },
})

const isHere = ({ desk, is_public }: ReturnType<typeof everybody>[number]) => is_public && desk !== null

/** Takes somebody out of the student's sight. */
function hide(server: ApiServer, student: Account, presence_id: string) {
  const { hidden } = student.room
  if (!hidden.includes(presence_id)) {
    const person = accountOfPresence(server, presence_id) ?? crowdPersonOf(presence_id)
    if (!person || person === student) throw new Refusal(404, 'PERSON_NOT_FOUND')
    hidden.push(presence_id)
  }
  return { hidden_count: hidden.length }
}
