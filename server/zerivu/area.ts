import { z } from 'zod'
import type { StudyContext } from '@/zerivu/entry/studyContext'
import { defineArea } from '../core/area'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/refusal'
import { catalog } from '../library/catalog'

declare module '../core/state' {
  interface Account {
    zerivu: Pick<StudyContext, 'book_id' | 'tone'>
  }
}

const changeSchema = z.object({ book_id: z.number().int().nullable(), tone: z.string().min(1) }).partial()

export const zerivuArea = defineArea({
  name: 'zerivu',
  sections: [],
  newAccount: () => ({ book_id: null, tone: 'konkur_coach' }),
  routes: (routes, server) => {
    routes.get('/me/study-context', c => c.json(server.signedIn(c).zerivu))
    routes.patch('/me/study-context', async c => {
      const { zerivu } = server.signedIn(c)
      const change = await readBody(c, changeSchema)
      const isKnown = typeof change.book_id !== 'number' || catalog.some(book => book.id === change.book_id)
      if (!isKnown) throw new Refusal(404, 'NOT_FOUND')
      return c.json(Object.assign(zerivu, change))
    })
  },
})
