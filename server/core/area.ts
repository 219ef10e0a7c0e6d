import type { Hono } from 'hono'
import type { PulseSection } from '@/core/bus/invalidationBus'
import type { ApiServer } from './server'
import type { Account, ServerState } from './state'

/** Routes are relative to /api/v1. */
export type Routes = Hono

export interface Area {
  /** Names the area's object in the server's state and in each account. */
  name: string
  /** The pulse sections that show the area's data. */
  sections: PulseSection[]
  /** What is kept for all students together. */
  seed?: (server: ApiServer) => object
  /** What a new account begins with. Areas listed earlier have filled theirs in. */
  newAccount?: (account: Account, server: ApiServer) => object
  /** Gives the seeded accounts their past. Runs once in a fresh server, when every area and account stands. */
  populate?: (server: ApiServer) => void
  routes?: (routes: Routes, server: ApiServer) => void
  /** The area's own calls for tests. They are relative to /control, and exist only with `CONTROL=1`. */
  control?: (routes: Routes, server: ApiServer) => void
}

type Part<State, Name> = Name extends keyof State ? State[Name] : never

type TypedArea<Name extends string> = Omit<Area, 'name' | 'seed' | 'newAccount'> & {
  name: Name
  seed?: (server: ApiServer) => Part<ServerState, Name>
  newAccount?: (account: Account, server: ApiServer) => Part<Account, Name>
}

/** Holds an area's seeds to the types it added to the state. */
export const defineArea = <const Name extends string>(area: TypedArea<Name>) => area as Area
