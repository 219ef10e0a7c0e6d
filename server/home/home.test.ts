import { expect, test, vi } from 'vitest'
import { homeLineSchema } from '@/zerivu/homeLine'
import { newMobile, openTestApi } from '../testClient'

vi.mock('node:timers/promises', () => ({ setTimeout: async () => {} }))

test('the line is about what the student does, and generated only where that is known', async () => {
  const { call, signIn } = openTestApi().client()
  const threads = [{ title: 'میتوز', book: null, scope: null, updated_at: '2027-01-05T18:00:00Z' }]
  const ask = (body: object) => call('POST', 'study/home-line', { threads: [], books: [], grade: null, ...body })
  expect((await ask({})).status).toBe(401)
  await signIn(newMobile)
  const counsel = [{ ...threads[0], title: 'برنامهٔ این هفته‌ام رو بچین', book: 'مشاور' }]
  const lines = await Promise.all([
    ask({ threads, books: ['فیزیک'] }),
    ask({ threads: counsel, books: ['فیزیک'] }),
    ask({}),
  ])
  const [ofThread, ofBook, ofNothing] = lines.map(({ body }) => homeLineSchema.parse(body))
  expect([ofThread!.line, ofThread!.generated]).toEqual([expect.stringContaining('میتوز'), true])
  expect([ofBook!.prompt, ofBook!.generated]).toEqual([expect.stringContaining('فیزیک'), true])
  expect(ofNothing!.generated).toBe(false)
})
