import { z } from 'zod'
import type { LiveNotice } from '@/notices/live/liveNotice'
import type { Announcement } from '@/notices/news/announcement'
import type { Reminder } from '@/notices/reminders'
import { defineArea } from '../core/area'
import { readBody } from '../core/readBody'
import { awaitLiveNotices } from './awaitLiveNotices'
import { newBooks, studyReminder } from './seeds'

declare module '../core/state' {
  interface Account {
    notices: {
      /** Every live notice so far, oldest first. A client's cursor is the number of them that it has passed. */
      notices: LiveNotice[]
      /** Commands for the student's devices. A command is removed when a device sends its report. */
      commands: { id: string; kind: string; scopes?: string[] }[]
      reports: z.infer<typeof reportSchema>[]
      reminders: Reminder[]
      /** The devices that are registered for pushes, by device id. */
      devices: Record<string, z.infer<typeof deviceSchema>>
      announcement: Announcement | null
    }
  }
}

const reportSchema = z.object({
  device_id: z.string(),
  kind: z.string(),
  command_id: z.string(),
  report: z.looseObject({ owner: z.string().nullable() }),
})
const deviceSchema = z.object({
  platform: z.literal('android'),
  device_id: z.string(),
  fcm_token: z.string().nullable(),
  app_version: z.string(),
  notifications: z.boolean().nullable(),
})
const cursorSchema = z.coerce.number().int().min(0).optional().catch(undefined)

/** Serves what the server initiates: live notices, device commands, reminders and the announcement. */
export const noticesArea = defineArea({
  name: 'notices',
  sections: ['guide'],
  newAccount: () => ({
    notices: [],
    commands: [],
    reports: [],
    reminders: [studyReminder],
    devices: {},
    announcement: null,
  }),
  populate: ({ accounts, clock }) => {
    // Only one student gets an announcement. If all did, its sheet would cover what browser tests press on home.
    const reader = accounts.all().at(-1)
    if (reader) reader.notices.announcement = newBooks(clock.iso())
  },
  routes: (routes, server) => {
    routes.get('/play/live', async c => {
      const { id, notices: own } = server.signedIn(c)
      const after = cursorSchema.parse(c.req.query('after'))
      if (after === undefined) return c.json({ after: own.notices.length, notices: [] })
      const notices = () => server.accounts.byId(id)?.notices.notices ?? []
      return c.json(await awaitLiveNotices(notices, after, c.req.raw.signal))
    })

    routes.get('/me/client/commands', c => c.json(server.signedIn(c).notices.commands))
    routes.post('/me/client/reports', async c => {
      const own = server.signedIn(c).notices
      const report = await readBody(c, reportSchema)
      own.reports.push(report)
      own.commands = own.commands.filter(({ id }) => id !== report.command_id)
      return c.body(null, 204)
    })

    routes.get('/me/notify/reminders', c => c.json({ items: server.signedIn(c).notices.reminders }))
    routes.put('/me/notify/device', async c => {
      const own = server.signedIn(c).notices
      const device = await readBody(c, deviceSchema)
      own.devices[device.device_id] = device
      return c.body(null, 204)
    })
    routes.post('/me/notify/device/drop', async c => {
      const own = server.signedIn(c).notices
      const { device_id } = await readBody(c, deviceSchema.pick({ device_id: true }))
      delete own.devices[device_id]
      return c.body(null, 204)
    })

    routes.get('/me/announcement', c => c.json({ announcement: server.signedIn(c).notices.announcement }))
  },
})
