import type { LeagueResult } from '@/study/data/records/room'
import type { CheerKind } from '@/study/room/data/cheers'

declare module '../core/state' {
  interface ServerState {
    room: {
      /** How many simulated students there are. */
      crowd_size: number
      /** Those that students sent each other lately, oldest first. */
      cheers: Cheer[]
      reports: { from: string; presence_id: string; reason: string; at: number }[]
      /** The midnight up to which all days and weeks are closed and paid. */
      closed_until: number
      /** The day that was closed last. */
      yesterday: ClosedDay | null
    }
  }
  interface Account {
    room: {
      /** The presence ids of those whom this student doesn't want to see. */
      hidden: string[]
      /** The league, from bronze (0) to diamond (3). */
      tier: number
      /** Last week's outcome, until the student has seen it. */
      result: LeagueResult | null
      /** How many days the student ended among the first three. */
      podiums: number
    }
  }
}

interface Cheer {
  /** The sender's account. */
  from: string
  /** The receiver's presence id. */
  to: string
  kind: CheerKind
  at: number
  seen: boolean
}

interface ClosedDay {
  /** The midnight that began it. */
  midnight: number
  /** Real students who were ranked, and whoever else came among the first three; the best first. */
  places: { presence_id: string; rank: number; seconds: number; prize: number }[]
}
