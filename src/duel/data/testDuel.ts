import { type DuelDetail, duelDetailSchema } from './duelRecords'

const player = { score: 0, correct: 0, played: 0, reaction: null, avatar: null }

/** A duel for tests: the student made it and is to play the first round. */
export const testDuel = (more: object = {}): DuelDetail =>
  duelDetailSchema.parse({
    id: 'duel',
    status: 'active',
    origin: 'random',
    myTurn: true,
    turnDeadline: null,
    turnRounds: [1],
    createdAt: null,
    finishedAt: null,
    bookId: 1,
    bookLabel: 'زیست',
    scopeLabel: 'حواس',
    challenger: true,
    me: player,
    opponent: { ...player, firstName: 'نگار' },
    result: null,
    forfeit: null,
    afarin: 0,
    canDecline: false,
    questionSeconds: 25,
    questions: [],
    ...more,
  })
