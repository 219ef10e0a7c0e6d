import { cheerKinds, cheerTable, isSpecialCheer } from '@/study/room/data/cheers'
import type { WidgetCheer, WidgetGift, WidgetLive } from '@/widget/data/widgetRecords'
import { defineArea } from '../core/area'
import { Refusal } from '../core/refusal'
import { ruleOf } from '../economy/rules'
import { widgetDesigns } from './designs'
import { widgetArt } from './flameArt'

declare module '../core/state' {
  interface Account {
    widget: {
      /** The student has had the gift for adding the widget. */
      claimed: boolean
    }
  }
}

const cheers = cheerKinds.map((kind): WidgetCheer => {
  const { label, metal } = cheerTable[kind]
  return { kind, label, special: isSpecialCheer(kind), tier: metal }
})

const giftOf = (claimed: boolean): WidgetGift => ({ amount: ruleOf('home_widget').amount, claimed })

/** The designs of the Android home-screen widget, and the gift for adding it. */
export const widgetArea = defineArea({
  name: 'widget',
  sections: ['home_widget'],
  newAccount: () => ({ claimed: false }),
  routes: (routes, server) => {
    routes.get('/me/home-widget', c => {
      const student = server.signedIn(c)
      const isLive = c.req.query('live') === '1'
      const live: WidgetLive = { enabled: isLive, cheer_enabled: isLive, cheer_minutes: 30, toast_minutes: 10 }
      return c.json({ widgets: widgetDesigns(isLive), live, cheers, gift: giftOf(student.widget.claimed) })
    })

    routes.post('/me/home-widget/added', c => {
      const student = server.signedIn(c)
      const reward = server.ledger.grant(student, 'home_widget', 'added')
      student.widget.claimed = true
      if (reward) server.pulse.raise(student, 'home_widget')
      return c.json({ rewards: reward ? [reward] : [], gift: giftOf(true) })
    })

    // The app's pages embed these into pictures from any origin, and send no session with them.
    routes.get('/home-widget/assets/:id', c => {
      const art = widgetArt.get(c.req.param('id'))
      if (!art) throw new Refusal(404, 'NOT_FOUND')
      return c.body(art, 200, {
        'content-type': 'image/svg+xml',
        'access-control-allow-origin': '*',
        'cache-control': 'public, max-age=31536000, immutable',
        'x-content-type-options': 'nosniff',
        // Opened as a page of its own, it may load and run nothing.
        'content-security-policy': "default-src 'none'; style-src 'unsafe-inline'",
      })
    })
  },
})
