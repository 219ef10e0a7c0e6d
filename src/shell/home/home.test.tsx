/*
 * Checks the rules behind the home screen without drawing it: the student's stage, the one thing
 * that the today card asks for, and how the tutor's line is cleaned and kept. The tables start
 * from a base record and override a few fields in each row, and the request function is mocked.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { apiFetch } from '@/core/api/apiFetch'
import type { ChallengeSummary } from '@/study/room/challenge/useDailyChallenge'
import { cleanHomeLine, fetchHomeLine, homeLineInput, readKeptLine } from '@/zerivu/homeLine'
import { homeStage } from './homeStage'
import { buildTodayView } from './today/todayView'

vi.mock('@/core/api/apiFetch', () => ({ apiFetch: vi.fn() }))

afterEach(() => localStorage.clear())

/**
 * A student with no books and no reading, for whom everything has loaded. The first row uses it
 * unchanged and expects `fresh`.
 */
const nothing = {
  hasLastRead: false,
  shelfBooks: 0,
  shelfIds: 0,
  hasRead: false,
  booksPending: false,
  shelfKnown: true,
}

test.each([
  ['fresh', {}],
  ['unknown', { shelfKnown: false }],
  ['unknown', { shelfKnown: false, booksPending: true }],
  ['fresh', { booksPending: true }],
  ['started', { booksPending: true, shelfIds: 2 }],
  ['started', { booksPending: true, hasRead: true, shelfKnown: false }],
  // The books that were read or shelved are no longer in the catalogue.
  ['fresh', { shelfIds: 2, hasRead: true }],
  ['started', { shelfBooks: 1, shelfIds: 1 }],
  ['started', { hasLastRead: true }],
])('a student is %s: %o', (stage, known) => {
  // `known` is spread last so that it wins. Two shelf ids mean `started` while the books are
  // pending, but `fresh` once they have loaded and none matches.
  expect(homeStage({ ...nothing, ...known })).toBe(stage)
})

const lit = { load: 'ready', status: 'done', days: 4 } as const
/**
 * With 4 days so far, the expected title below names day 5, the one that today would add.
 */
const unlit = { load: 'ready', status: 'at_risk', days: 4 } as const
const none: ChallengeSummary = {
  load: 'ready',
  status: 'off',
  started: false,
  unsure: false,
  finished: false,
  count: 0,
  label: '',
  prizes: [0, 0, 0],
  result: null,
}
/**
 * The count stays 0 here, and the expected line then speaks of 5 questions.
 */
const open: ChallengeSummary = { ...none, status: 'ready' }
/**
 * The expected line takes the count of 7, the label and the first prize, 30.
 */
const prized: ChallengeSummary = { ...open, count: 7, label: 'زیست', prizes: [30, 20, 10] }
const finished: ChallengeSummary = { ...open, finished: true }
const result = { correct: 4, total: 5, seconds: 80, rank: 3, players: 40 }

test.each([
  ['loading', { ...lit, load: 'loading' } as const, open, undefined, undefined],
  ['loading', unlit, { ...none, load: 'loading' } as const, undefined, undefined],
  ['challenge', unlit, open, 'چالش امروز', '۵ سؤال • یه بار، با زمان'],
  ['challenge', lit, prized, 'چالش امروز', '۷ سؤال زیست • تا ۳۰ آفرین'],
  ['challenge', lit, { ...prized, unsure: true }, 'چالش امروز', 'شاید شروع شده؛ یه نگاه بهش بنداز'],
  ['challenge', lit, { ...none, status: 'preparing' } as const, 'چالش امروز', 'dazo داره سؤال‌هاش رو می‌نویسه…'],
  ['focus', unlit, { ...none, status: 'preparing' } as const, 'روز ۵ رو روشن کن', 'یه دور تمرکز کافیه'],
  ['focus', { ...unlit, status: 'frozen' } as const, finished, 'یخش رو آب کن', 'یه دور تمرکز کافیه'],
  ['focus', { ...unlit, load: 'offline' } as const, none, 'شعلهٔ امروز رو روشن کن', 'یه دور تمرکز کافیه'],
  ['result', lit, { ...finished, result }, 'چالش امروز: ۴ از ۵', 'نفر ۳ از ۴۰ تا الان'],
  ['result', lit, finished, 'چالش امروز رو زدی', 'فردا یه چالش تازه'],
  ['tomorrow', lit, none, 'امروزت کامله!', 'شعلهٔ امروز روشن موند؛ فردا هم بیا'],
])('today asks for one thing: %s', (kind, streak, challenge, title, line) => {
  // The loading rows have no title, so just their kind is compared. `toMatchObject` ignores the
  // tile's other fields.
  expect(buildTodayView(streak, challenge).tile).toMatchObject({ kind, ...(title && { title, line }) })
})

test('a generated line is kept for its conversation or its day', async () => {
  // This moment falls on 5 March both at +03:30 and in UTC.
  const morning = Date.parse('2026-03-05T08:00:00+03:30')
  const thread = { id: 'a1', title: 'میتوز', updatedAt: morning, book: null, scope: null }
  const ofDay = homeLineInput([], ['فیزیک'], null, morning)
  const ofThread = homeLineInput([thread], ['فیزیک'], null, morning)
  // A recent thread decides the key even when there are book titles; the day is used without one,
  // and its numbers aren't padded.
  expect([ofDay.key, ofThread.key]).toEqual(['d:2026-3-5', 't:a1'])

  const answer = { line: 'بزن  بریم 🚀', prompt: 'شروع کنیم', generated: true }
  // An answer that wasn't generated must not be kept. This is checked first, because the next
  // answer fills the same key.
  vi.mocked(apiFetch).mockResolvedValueOnce({ ...answer, generated: false })
  await fetchHomeLine(ofDay)
  expect(readKeptLine(ofDay.key)).toBeNull()
  vi.mocked(apiFetch).mockResolvedValueOnce(answer)
  await fetchHomeLine(ofDay)
  // The kept copy has lost the double space and the picture, while the prompt is unchanged.
  expect(readKeptLine(ofDay.key)).toEqual({ ...answer, line: 'بزن بریم' })
  expect(readKeptLine(ofThread.key)).toBeNull()
})

test('pictures leave a line, the joiners of its words stay', () => {
  // The joiner inside the Persian word stays, the one inside the first picture goes with it, and
  // the keycap leaves its plain digit 1.
  expect(cleanHomeLine(' 👩‍🔬 می‌خونی؟ 1️⃣ ☀️ 🇮🇷 ')).toBe('می‌خونی؟ 1')
})
