/*
 * Tests the pure functions behind the scoreboard and the turn panels, without rendering anything.
 * Small builders fill in only the fields that a function reads, and the Persian results are
 * compared as text, digits included. The cases concentrate on the borders: ties, forfeits, rounds
 * out of range, half-played turns and duels that ended without play.
 */
import { expect, test } from 'vitest'
import type { DuelPlayer, DuelQuestion, DuelSummary } from '../data/duelRecords'
import { countHiddenAnswers, leaderOf, moodLine, questionsByRound, scoreDigits, shareOfScore } from './scoreboardView'
import { endingLine, questionTimeText, turnTexts, waitingLine } from './turnTexts'

/**
 * The cast hides missing fields from the type checker, so a function that starts to read another
 * player field gets undefined here until the test supplies it.
 */
const player = (more: Partial<DuelPlayer>) => more as DuelPlayer
const scores = (me: number, other: number) => ({
  me: player({ score: me }),
  opponent: { ...player({ score: other }), firstName: 'آرش' },
})

test('the scoreboard weighs the two scores', () => {
  // 30 of 40 points is 0.75. Without points the share is fixed at 0.5, because dividing 0 by 0
  // would give NaN.
  expect([scores(0, 0), scores(30, 10), scores(10, 30)].map(shareOfScore)).toEqual([0.5, 0.75, 0.25])
  expect([scores(0, 0), scores(30, 10), scores(10, 30)].map(leaderOf)).toEqual([null, 'me', 'opponent'])
  // The declined status is looked at before the points, so even 59 to 0 has no leader.
  expect(leaderOf({ ...scores(59, 0), status: 'declined' })).toBeNull()
  // The scores are joined as text, so 120 and 95 become "12095", five characters.
  expect(scoreDigits(scores(120, 95))).toBe(5)
})

test('whoever let the time run out is not called the winner, though ahead in points', () => {
  // Finished and 33 points ahead, yet lost by forfeit: the leader follows the forfeit, while the
  // comment still gives the lead in points, in the wording for a duel that was broken off.
  const lost = { ...scores(33, 0), forfeit: 'me', status: 'finished' } as const
  expect([leaderOf(lost), moodLine(lost)]).toEqual(['opponent', 'تا اینجا ۳۳ امتیاز جلو بودی'])
})

test.each<[DuelSummary['status'], number, number, string]>([
  ['active', 0, 0, 'اولین امتیاز مال کیه؟ ⚡'],
  ['active', 40, 40, 'مساوی؛ دور بعد تعیین‌کننده‌ست'],
  ['active', 40, 25, '۱۵ امتیاز جلوتری 🔥'],
  ['active', 25, 40, '۱۵ امتیاز عقبی؛ هنوز وقت هست 💪'],
  ['finished', 40, 25, 'با ۱۵ امتیاز بردی 🏆'],
  ['finished', 25, 40, '۱۵ امتیاز کم آوردی'],
  ['finished', 25, 25, 'مساوی تموم شد 🤝'],
  ['declined', 59, 0, 'تا اینجا ۵۹ امتیاز جلو بودی'],
])('a duel that is %s at %i to %i has its comment', (status, me, other, text) => {
  expect(moodLine({ status, ...scores(me, other) })).toBe(text)
})

test('questions stand in three rounds, and hidden answers are counted', () => {
  // By default nobody has answered, and each case overrides only what matters to it.
  const question = (position: number, round: number, more: Partial<DuelQuestion> = {}) =>
    ({ position, round, opponent: null, opponentPlayed: false, ...more }) as DuelQuestion
  const answer = { response: null, correct: true, points: 12, timedOut: false }
  const questions = [
    question(1, 0, { opponentPlayed: true }),
    question(4, 2, { opponentPlayed: true, opponent: answer }),
    question(9, 4),
  ]
  // Round 0 is raised to 1 and round 4 lowered to 3, so no question drops out of the table.
  expect(questionsByRound(questions).map(round => round.map(({ position }) => position))).toEqual([[1], [4], [9]])
  // Only question 1 counts: the answer to 4 is already visible, and 9 hasn't been played by the
  // opponent.
  expect(countHiddenAnswers({ questions })).toBe(1)
})

test('a turn says which rounds it has, and an invitation who sent it', () => {
  // `played` is the number of questions the student has answered in the whole duel, not in this
  // turn.
  const turn = (turnRounds: number[], played: number, canDecline = false, questions: DuelQuestion[] = []) =>
    turnTexts({ turnRounds, canDecline, me: player({ played }), opponent: scores(0, 0).opponent, questions })
  expect(turn([1], 0)).toMatchObject({ title: 'دور ۱ آماده‌ست', questions: '۳ سؤال', start: 'شروع دور ۱' })
  expect(turn([2, 3], 3)).toMatchObject({ title: 'دو دور منتظرته', questions: '۶ سؤال', start: 'دور ۲ و ۳' })
  expect(turn([3], 6)).toMatchObject({ start: 'دور ۳', questions: '۳ سؤال' })
  // The count is the smaller of the turn's size and what remains up to its last round. Round 3
  // after 7 answers leaves 9 - 7 = 2, and rounds 2 and 3 after 5 leave 9 - 5 = 4.
  expect([turn([3], 7), turn([2, 3], 5)]).toMatchObject([{ questions: '۲ سؤال' }, { questions: '۴ سؤال' }])
  expect(turn([1, 2], 0, true)).toMatchObject({ title: 'آرش دعوتت کرده!', start: 'قبول و شروع' })
  // With no rounds listed, the title falls back to round 1 and the count to min(3, 9 - 3) = 3.
  expect(turn([], 3)).toMatchObject({ title: 'دور ۱ آماده‌ست', questions: '۳ سؤال' })
  // A question with its content but no answer from the student counts as open, and this outranks
  // the other lines.
  const open = { question: {}, me: null } as DuelQuestion
  expect(turn([1], 0, false, [open]).line).toContain('ساعتش از همون موقع شروع شده')
})

test('after the last round the student waits for the result, not for a turn', () => {
  const line = (played: number) => waitingLine({ me: player({ played }) })
  expect(line(3)).toContain('نوبت تو می‌شه')
  // Nine answers are three rounds of three, so no turn is left to wait for.
  expect(line(9)).toContain('نتیجه معلوم می‌شه')
})

test('the time for a question has two figures only where the kinds differ', () => {
  const time = (trueFalseSeconds?: number) => questionTimeText({ questionSeconds: 25, trueFalseSeconds })
  // A time of 0 and a missing one are both treated as no separate time, and equal times collapse
  // into one figure.
  expect([time(15), time(25), time(0), time()]).toEqual(['هر سؤال ۱۵–۲۵ ثانیه', ...Array(3).fill('هر سؤال ۲۵ ثانیه')])
})

test('a duel that ended without play gets no comment on the play', () => {
  // The expired status is checked before the forfeit, so the student isn't told off alone when
  // neither played.
  expect(endingLine({ status: 'expired', forfeit: 'me', result: null })).toBe('هیچ‌کدوم تو وقتش بازی نکردید.')
  expect(endingLine({ status: 'finished', forfeit: 'me', result: 'lose' })).toBe('دفعهٔ بعد تو ۲۴ ساعت نوبتت رو بزن.')
  // Only the student's own forfeit has a line of its own. One by the opponent falls through to the
  // result, here a win.
  expect(endingLine({ status: 'finished', forfeit: 'opponent', result: 'win' })).toBe(
    'عالی بود! سؤال‌ها رو پایین مرور کن.',
  )
})
