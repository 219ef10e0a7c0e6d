/*
 * Tests the race without rendering it, from boards that are built as the server would send them.
 * The first group checks which people are loaded around the student and how they are joined to the
 * top, the second what raceView and chaseText make of such a list. The clock is fixed, so live
 * times come out exact.
 */
import { describe, expect, it } from 'vitest'
import { studyBoardSchema } from '../../data/records/room'
import { raceBoardEntries, selfWindowStart } from './raceBoardEntries'
import { chaseText, raceView } from './raceView'

const serverTime = '2026-01-01T10:00:00Z'
/**
 * The answer is 90 seconds old, so somebody who is focusing has 90 seconds more than today_seconds
 * says.
 */
const now = Date.parse(serverTime) + 90_000

interface Person {
  id: string
  rank: number
  minutes?: number
  isFocusing?: boolean
}
/**
 * The id "me" marks the student's own row.
 */
const person = ({ id, rank, minutes = 10, isFocusing = false }: Person) => ({
  presence_id: id,
  first_name: id,
  rank,
  today_seconds: 60 * minutes,
  is_self: id === 'me',
  here: isFocusing,
  activity: isFocusing ? 'focus' : null,
})
/**
 * The schema checks these objects as well, and more comes last so that a test can replace the
 * total or any other field.
 */
const board = (people: Person[], more: object = {}) =>
  studyBoardSchema.parse({ items: people.map(person), total: people.length, server_time: serverTime, ...more })

/** A page of a race in which the student has the given rank. */
const pageOf = (offset: number, count: number, ownRank: number) =>
  board(
    Array.from({ length: count }, (_, index) => {
      // Ranks count from 1 and offsets from 0: pageOf(36, 17, 45) holds the ranks 37 to 53.
      const rank = offset + index + 1
      return { id: rank === ownRank ? 'me' : `p${rank}`, rank }
    }),
    { offset, total: 200, self_rank: ownRank },
  )

describe('a student far down the race', () => {
  // With 30 loaded, rank 45 is position 44 and its window starts at 44 - 8 = 36. Rank 35 would
  // start at 26, which is raised to 30, and rank 12 is already loaded.
  it.each([
    ['sees the eight people above', 45, 36],
    ['has no gap where the window meets the top', 35, 30],
    ['needs no window at the top', 12, null],
  ])('%s', (_, rank, start) => {
    expect(selfWindowStart(pageOf(0, 30, rank), 30)).toBe(start)
  })

  it('finds the people between as a gap, and nobody twice', () => {
    const entries = raceBoardEntries([pageOf(0, 30, 45)], pageOf(36, 17, 45))
    expect(entries[30]).toEqual({ kind: 'gap', from: 31, to: 36 })
    expect(entries).toHaveLength(30 + 1 + 17)
    // Somebody from the window has climbed into the second page meanwhile.
    const overlapping = raceBoardEntries([pageOf(0, 30, 45), pageOf(30, 10, 45)], pageOf(36, 17, 45))
    // The pages reach rank 40 and the window begins at 37, so 37 to 40 are dropped from the
    // window. No gap is left, and 40 + 13 people make 53.
    expect(overlapping.map(entry => entry.kind === 'row' && entry.item.rank)).toEqual(
      Array.from({ length: 53 }, (_, index) => index + 1),
    )
  })
})

describe('the race as the room tells it', () => {
  const idle = { doing: null, startedAt: null }
  const viewOf = (people: Person[], more: object, student: Parameters<typeof raceView>[2] = idle) => {
    const head = board(people, more)
    return raceView(head, raceBoardEntries([head], undefined), student, now)
  }
  // The student's own time is given as self_seconds, as the server does beside the rows.
  const chaseOf = (people: Person[], ownMinutes: number) => {
    const rank = people.find(({ id }) => id === 'me')!.rank
    const { chase } = viewOf(people, { self_rank: rank, self_seconds: 60 * ownMinutes })
    return chase && chaseText(chase)
  }

  // In the second case Sara's 10 minutes have grown to 11.5, so the student leads by 18.5, which
  // is told as 19.
  it.each<[string, Person[], number, string | null]>([
    [
      'the nearest who has studied longer, past equals',
      [
        { id: 'sara', rank: 1, minutes: 40 },
        { id: 'omid', rank: 2, minutes: 20 },
        { id: 'me', rank: 2, minutes: 20 },
      ],
      20,
      '۲۰ دقیقه تا رتبهٔ ۱',
    ],
    [
      'the follower of the first',
      [
        { id: 'me', rank: 1, minutes: 30 },
        { id: 'sara', rank: 2, minutes: 10, isFocusing: true },
      ],
      30,
      '۱۹ دقیقه جلوتر از sara',
    ],
    [
      'nobody, when the others have not begun',
      [
        { id: 'me', rank: 1, minutes: 30 },
        { id: 'sara', rank: 2, minutes: 0 },
      ],
      30,
      null,
    ],
  ])('sets %s as the mark', (_, people, ownMinutes, text) => {
    expect(chaseOf(people, ownMinutes)).toBe(text)
  })

  it('is empty until anybody, the student included, has studied', () => {
    const alone = [{ id: 'me', rank: 1, minutes: 0 }]
    expect(viewOf(alone, { self_rank: 1 })).toMatchObject({ isEmpty: true, ownRank: null, chase: null })
    const focusing = viewOf(alone, { self_rank: 1 }, { doing: 'focus', startedAt: serverTime })
    // The round began at the server's time, 90 seconds before now, and is enough to give the
    // student a rank.
    expect(focusing).toMatchObject({ isEmpty: false, ownRank: 1, ownSeconds: 90 })
  })

  it('counts the student among those who studied today only once they have', () => {
    const people = [
      { id: 'sara', rank: 1 },
      { id: 'me', rank: 2, minutes: 0 },
    ]
    expect(viewOf(people, {}).studied).toBe(1)
    // The row still says 0 minutes, so it is self_seconds that makes the student count.
    expect(viewOf(people, { self_seconds: 60 }).studied).toBe(2)
  })

  it('counts a round that began after the last answer from its own start', () => {
    const startedAt = new Date(now - 20_000).toISOString()
    // The round is 20 seconds old, which makes 600 + 20. Counting from the server's answer would
    // give 690.
    expect(viewOf([], { self_seconds: 600 }, { doing: 'focus', startedAt }).ownSeconds).toBe(620)
  })
})
