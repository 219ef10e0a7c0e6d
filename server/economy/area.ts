import { z } from 'zod'
import { defineArea } from '../core/area'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/refusal'
import { afarinHistory, afarinOf, waysOf } from './afarin'
import { inviteOf, newInviteCode, redeemInvite, rewardInviter } from './invite'
import { redeemAnyCode } from './redeem'
import { afarinDailyCap, conversion, costs, economySettings, freeAllowance, invite, rewardRules } from './rules'
import { seedHistory } from './seedHistory'
import { buyItems, shopOf } from './shop'
import { conversionOf, walletOf } from './wallet'

const codeSchema = z.object({ code: z.string() })
const historySchema = z.object({
  limit: z.coerce.number().int().min(1).max(100).catch(30),
  cursor: z.string().optional(),
  direction: z.enum(['in', 'out']).optional().catch(undefined),
})

export const economyArea = defineArea({
  name: 'economy',
  sections: ['wallet', 'afarin', 'shop'],
  seed: () => ({
    charge_codes: { VELMOR1405: { velmor: 100 }, MADRESE050: { velmor: 50 } },
  }),
  newAccount: (_account, server) => ({
    free: freeAllowance.start_full ? freeAllowance.cap : 0,
    refill_from: null,
    reserve: 0,
    gifts: [],
    afarin: 0,
    entries: {},
    invite_code: newInviteCode(server),
    invited_by: null,
    invite_news: [],
    shop_items: [],
  }),
  populate: seedHistory,
  routes: (routes, server) => {
    const { clock, ledger } = server
    ledger.onCharge(account => rewardInviter(server, account))

    routes.get('/economy', c =>
      c.json({
        free: freeAllowance,
        costs,
        conversion,
        invite,
        afarin_daily_cap: afarinDailyCap,
        rewards: Object.fromEntries(Object.entries(rewardRules).map(([rule, { amount }]) => [rule, amount])),
        ways: waysOf(),
        settings: economySettings,
      }),
    )

    routes.get('/velmor/wallet', c => c.json(walletOf(server, server.signedIn(c))))

    routes.post('/velmor/convert', async c => {
      const student = server.signedIn(c)
      const body = await readBody(c, z.object({ velmor: z.number().int().min(1), request_id: z.string().min(8) }))
      const { velmor, request_id } = body
      if (!ledger.counted(student, 'velmor', 'velmor_conversion', request_id)) {
        if (velmor > conversionOf(server, student).remaining) throw new Refusal(409, 'CONVERSION_CAP_REACHED')
        const spent = {
          rule: 'velmor_conversion',
          label: 'تبدیل به ولمور',
          price: velmor * conversion.afarin_per_velmor,
        }
        if (!ledger.spend(student, spent, request_id)) throw new Refusal(409, 'AFARIN_INSUFFICIENT')
        ledger.add(student, { source: 'velmor_conversion', label: 'از آفرین', amount: velmor }, request_id)
      }
      return c.json(walletOf(server, student))
    })

    routes.post('/velmor/redeem', async c => {
      const student = server.signedIn(c)
      const given = redeemAnyCode(server, student, (await readBody(c, codeSchema)).code)
      return c.json({ ...given, wallet: walletOf(server, student) })
    })

    routes.get('/afarin', c => c.json(afarinOf(server, server.signedIn(c))))
    routes.get('/afarin/history', c =>
      c.json(afarinHistory(server, server.signedIn(c), historySchema.parse(c.req.query()))),
    )

    routes.get('/invite', c => c.json(inviteOf(server, server.signedIn(c), new URL(c.req.url).origin)))
    routes.post('/invite/redeem', async c => {
      const student = server.signedIn(c)
      return c.json(redeemInvite(server, student, (await readBody(c, codeSchema)).code))
    })
    routes.get('/invite/news', c => {
      const news = server.signedIn(c).economy.invite_news
      return c.json({
        items: news.map(({ friend, at, ...item }) => ({ ...item, friend_name: friend, at: clock.iso(at) })),
      })
    })
    routes.post('/invite/news/seen', async c => {
      const { economy } = server.signedIn(c)
      const { ids } = await readBody(c, z.object({ ids: z.array(z.string()) }))
      economy.invite_news = economy.invite_news.filter(item => !ids.includes(item.id))
      return c.body(null, 204)
    })

    routes.get('/study/shop', c => c.json(shopOf(server.signedIn(c))))
    routes.post('/study/shop/purchase', async c => {
      const student = server.signedIn(c)
      const { items } = await readBody(c, z.object({ items: z.array(z.string()).min(1) }))
      buyItems(server, student, items)
      return c.json(shopOf(student))
    })
  },
})
