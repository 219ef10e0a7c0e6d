import { randomUUID } from 'node:crypto'
import { type Context, Hono } from 'hono'
import { z } from 'zod'
import { isRecord } from '@/core/api/readBody'
import { costs } from '../economy/rules'
import type { Area } from './area'
import type { CallLog } from './callLog'
import { type Faults, faultSchema } from './faults'
import { refusePages } from './foreignPages'
import { readBody } from './readBody'
import { Refusal } from './refusal'
import type { ApiServer } from './server'

const clockSchema = z.union([
  z.object({ now: z.union([z.iso.datetime({ offset: true }), z.number()]).transform(now => new Date(now).getTime()) }),
  z.object({ advance: z.number() }),
])
const patchSchema = z.record(z.string(), z.record(z.string(), z.unknown()))

/** How browser tests set the scene: the clock, the accounts, a bad network. */
export function controlRoutes(server: ApiServer, areas: Area[], faults: Faults, calls: CallLog) {
  const routes = new Hono()
  const done = (c: Context) => c.json({ ok: true })
  routes.use(refusePages)

  routes.post('/reset', c => {
    server.reset()
    faults.clear()
    calls.clear()
    return done(c)
  })
  routes.post('/clock', async c => {
    const body = await readBody(c, clockSchema)
    server.clock.set('now' in body ? body.now : server.clock.now() + body.advance * 1000)
    return done(c)
  })
  routes.post('/faults', async c => {
    faults.add(await readBody(c, faultSchema))
    return done(c)
  })
  routes.delete('/faults', c => {
    faults.clear()
    return done(c)
  })
  routes.get('/log', c => c.json(calls.find(c.req.query('path'), c.req.query('method'))))
  routes.get('/codes', c => {
    const code = server.codes.get(c.req.query('mobile') ?? '')
    if (!code) throw new Refusal(404, 'NO_CODE')
    return c.json({ code })
  })
  routes.patch('/accounts/:mobile', async c => {
    const account = server.accounts.byMobile(c.req.param('mobile'))
    if (!account) throw new Refusal(404, 'NO_ACCOUNT')
    const patch = Object.entries(await readBody(c, patchSchema))
    const patched = patch.map(([name]) => {
      const area = areas.find(area => area.name === name && area.newAccount)
      if (!area) throw new Refusal(422, `NO_AREA_${name}`)
      return area
    })
    const record = account as unknown as Record<string, Record<string, unknown>>
    for (const [name, part] of patch) merge(record[name] as Record<string, unknown>, part)
    server.pulse.raise(account, ...new Set(patched.flatMap(area => area.sections)))
    return done(c)
  })
  for (const area of areas) area.control?.(routes, server)
  // This stands for one question to the tutor: it is charged as one, and counts towards the inviter's reward.
  routes.post('/accounts/:mobile/question', c => {
    const account = server.accounts.byMobile(c.req.param('mobile'))
    if (!account) throw new Refusal(404, 'NO_ACCOUNT')
    const charged = server.ledger.charge(account, { action: 'chat', price: costs.chat }, randomUUID())
    if (!charged) throw new Refusal(409, 'VELMOR_OUT')
    return done(c)
  })
  return routes
}

/** Records are merged, anything else is replaced. */
function merge(into: Record<string, unknown>, patch: Record<string, unknown>) {
  for (const [key, value] of Object.entries(patch)) {
    const old = Object.hasOwn(into, key) ? into[key] : undefined
    if (isRecord(value) && isRecord(old)) merge(old, value)
    else into[key] = value
  }
}
