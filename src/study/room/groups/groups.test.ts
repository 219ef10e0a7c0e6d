/*
 * Checks the goal and streak texts, the way a reply about a group changes the query cache, and the
 * display of invite codes. The cache test works on a real `QueryClient` without a server, and its
 * steps build on each other, so their order matters.
 */
import { QueryClient } from '@tanstack/react-query'
import { expect, test } from 'vitest'
import {
  applyGroupReply,
  formatGroupCode,
  type GroupList,
  groupListSchema,
  groupQueryKey,
  groupReplySchema,
  myGroupsQueryKey,
} from '../data/groups'
import { groupGoalLine, groupGoalShare, groupStreakLine } from './groupTexts'

const now = Date.parse('2026-12-27T10:00:00Z')
/**
 * 9000 of 36000 seconds are done, a share of 0.25 with 7.5 hours left. From `now` to the end are
 * two and a half days, which the text gives as two.
 */
const goal = { hours: 10, week_seconds: 9000, week_start: '2026-12-26', ends_at: '2026-12-29T22:00:00Z' }
/**
 * Going through the schema lets the fixture leave out the details of the streak and the board's
 * items.
 */
const replyOf = (id: string, name = id) =>
  groupReplySchema.parse({
    group: { id, name, emoji: '🌱', invite_code: 'K7M2Q9XA', link: '', goal, streak: {} },
    board: { server_time: '' },
  })

test('the goal says how much is left, and what it has paid', () => {
  const open = replyOf('a').group.goal
  const reached = { ...open, reached: true }
  expect([open, reached, { ...open, hours: 0 }].map(groupGoalShare)).toEqual([0.25, 1, 0])
  expect(groupGoalLine(open, now)).toBe('۷ ساعت و ۳۰ دقیقه مونده • ۲ روز تا آخر هفته')
  // A deadline that has already passed still reads as one minute, not as zero or a negative time.
  expect(groupGoalLine({ ...open, ends_at: '2026-12-20T10:00:00Z' }, now)).toContain('۱ دقیقه تا آخر هفته')
  expect(groupGoalLine(reached, now)).toBe('رسیدید! هدف این هفته کامل شد')
  expect(groupGoalLine({ ...reached, paid_me: 20 }, now)).toBe('رسیدید! ۲۰ آفرین مال تو شد')
})

test.each([
  [{ today: true }, 'امروز هم حساب شد'],
  [{ today_needed: 1 }, 'امروز ۲۰ دقیقه بخون تا حساب شه'],
  [{ today_needed: 3, today_done: 1 }, '۲ نفر دیگه باید امروز ۲۰ دقیقه بخونن'],
])('the flame of %o says what is missing today', (streak, line) => {
  expect(groupStreakLine({ today: false, today_done: 0, today_needed: 1, min_seconds: 1200, ...streak })).toBe(line)
})

test('a new group is there at once, and one that is gone is forgotten', async () => {
  const cache = new QueryClient()
  const names = () => cache.getQueryData<GroupList>(myGroupsQueryKey)?.items.map(({ name }) => name)
  await applyGroupReply(cache, replyOf('a'))
  // With no list in the cache, a reply doesn't start one. A list holding just this group would
  // look complete.
  expect(names()).toBeUndefined()

  cache.setQueryData(myGroupsQueryKey, groupListSchema.parse({ items: [replyOf('a').group] }))
  await applyGroupReply(cache, replyOf('b'))
  await applyGroupReply(cache, replyOf('a', 'renamed'))
  // A known id is replaced in its place, and a new one goes to the end.
  expect(names()).toEqual(['renamed', 'b'])
  await applyGroupReply(cache, null, 'a')
  expect(names()).toEqual(['b'])
  // Forgetting removes the group's own cache entry as well as its place in the list, and leaves
  // the other group alone.
  expect(cache.getQueryData(groupQueryKey('a'))).toBeUndefined()
  expect(cache.getQueryData(groupQueryKey('b'))).toBeDefined()
})

test('a code of eight characters is shown in two halves', () => {
  // A code of seven characters is left as it is.
  expect([formatGroupCode('K7M2Q9XA'), formatGroupCode('K7M2Q9X')]).toEqual(['K7M2 Q9XA', 'K7M2Q9X'])
})
