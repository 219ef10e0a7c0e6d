import { triedMobile } from '../auth/students'
import { defineArea } from '../core/area'
import { startOfTehranDay } from '../core/clock'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'

declare module '../core/state' {
  interface Account {
    room: {
      /** The hours of the day, in Tehran, at which a seeded student sits in the study room. */
      habit: [from: number, to: number][]
    }
  }
}

const habits: [from: number, to: number][][] = [
  [
    [8, 13],
    [16, 22],
  ],
  [[15, 24]],
  [
    [0, 2],
    [18, 24],
  ],
  [[6, 12]],
  [
    [9, 11],
    [14, 19],
  ],
]

export function isInRoom({ clock }: ApiServer, { room }: Account) {
  const hour = (clock.now() - startOfTehranDay(clock.now())) / 3_600_000
  return room.habit.some(([from, to]) => hour >= from && hour < to)
}

export const roomArea = defineArea({
  name: 'room',
  sections: ['play'],
  newAccount: () => ({ habit: [] }),
  populate: server => {
    const friends = server.accounts.all().filter(account => account.mobile !== triedMobile)
    for (const [index, friend] of friends.entries()) friend.room.habit = habits[index % habits.length] ?? []
  },
  routes: (routes, server) => {
    routes.get('/public/study-room', c =>
      c.json({ here: server.accounts.all().filter(account => isInRoom(server, account)).length }),
    )
  },
})
