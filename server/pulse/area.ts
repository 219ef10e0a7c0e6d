import { pulseSections } from '@/core/bus/invalidationBus'
import { type FeatureFlag, flagDefaults } from '@/core/flags/featureFlags'
import { defineArea } from '../core/area'

declare module '../core/state' {
  interface Account {
    /** What is switched otherwise than the app has it by default. */
    flags: Partial<Record<FeatureFlag, boolean>>
  }
}

/** What the app asks to learn what changed: revisions and feature flags. */
export const pulseArea = defineArea({
  name: 'flags',
  sections: ['flags'],
  // Everything is switched on, so that whoever tries the app sees all of it.
  newAccount: () => Object.fromEntries(Object.keys(flagDefaults).map(flag => [flag, true])),
  routes: (routes, server) => {
    routes.get('/me/pulse', c => {
      const { revisions } = server.signedIn(c)
      return c.json({
        revisions: Object.fromEntries(pulseSections.map(section => [section, revisions[section] ?? 0])),
        server_time: server.clock.iso(),
      })
    })
    routes.get('/me/flags', c => c.json({ flags: server.signedIn(c).flags }))
    routes.get('/public/flags', c => c.json({ flags: {} }))
  },
})
