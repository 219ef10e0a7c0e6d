import { expect, test } from 'vitest'
import { keepFrameStorage } from '@/reader/html/frame/frameStorage'
import { type HtmlMark, saveHtmlMark } from '@/reader/html/htmlMarks'
import { memoryProfileSchema } from '@/zerivu/memory/data/memoryRecords'
import { versionParts } from './AppVersionLine'
import { describeMemory } from './rows/MemoryRow'
import { checkNewPassword } from './security/checkNewPassword'
import { describeSignOutLoss, findSignOutLoss } from './settings/signOutLoss'
import { circlesFrom } from './settings/useThemeTransition'

test.each([
  [null, 'ولمور · نسخهٔ ۲.۰.۵'],
  [{ version: '2.0.5', store: null }, 'ولمور · نسخهٔ ۲.۰.۵'],
  [{ version: '1.9.0', store: 'myket' } as const, 'ولمور · نسخهٔ ۲.۰.۵ · اپ ۱.۹.۰ · مایکت'],
])('around the app %j the version line reads %s', (installed, line) => {
  expect(versionParts('2.0.5', installed).join(' · ')).toBe(line)
})

test('the memory row asks about guesses first, then names the study type', () => {
  const unknown = memoryProfileSchema.parse({})
  const guess = { dimension: 'pace' } as never
  const known = { ...unknown, persona: { ...unknown.persona, persona: { name: 'جغد' } as never } }
  expect(describeMemory(undefined)).toBe('چیزهایی که dazo دربارهٔ تو یادشه')
  expect(describeMemory(known)).toBe('تیپ درسی: جغد')
  expect(describeMemory({ ...known, guesses: [guess, guess, guess] })).toBe('۳ حدس دارم؛ درسته؟')
})

test.each([
  ['x'.repeat(7), 'other', { password: 'رمز باید حداقل ۸ حرف باشد.' }],
  ['x'.repeat(129), 'other', { password: 'رمز نباید بیشتر از ۱۲۸ حرف باشد.' }],
  ['x'.repeat(8), 'other', { repeated: 'تکرار رمز یکسان نیست.' }],
  ['x'.repeat(128), 'x'.repeat(128), {}],
])('the new password %s repeated as %s', (password, repeated, mistakes) => {
  expect(checkNewPassword(password, repeated)).toEqual(mistakes)
})

test('a sign-out names what is unsent and what is only on the device', async () => {
  const nothing = await findSignOutLoss()
  expect(describeSignOutLoss(nothing)).toEqual([])
  expect(describeSignOutLoss({ ...nothing, changes: null })).toHaveLength(1)

  await saveHtmlMark({ id: 'mark', resourceId: 'eye' } as HtmlMark)
  const open = (id: string) => keepFrameStorage(id, {}, () => {})
  for (const id of ['eye', 'ear', 'untouched']) open(id).change({ answers: id === 'untouched' ? null : '{}' })
  await expect.poll(findSignOutLoss).toMatchObject({ handoutMarks: 1, usedHandouts: 2 })
  const loss = { changes: 5, notes: 4, handoutMarks: 3, usedHandouts: 2, conversations: 1 }
  expect(describeSignOutLoss(loss).map(line => /[۰-۹]/.exec(line)?.[0])).toEqual(['۵', '۴', '۳', '۲', '۱'])
})

test('the new theme grows until it reaches the farthest corner', () => {
  expect(circlesFrom({ x: 30, y: 40 }, { width: 330, height: 440 })).toEqual([
    'circle(0px at 30px 40px)',
    'circle(500px at 30px 40px)',
  ])
})
