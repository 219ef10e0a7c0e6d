import type { PulseSection } from '@/core/bus/invalidationBus'

/** Everything the server keeps, as it stands in its file. Each area adds its own object. */
export interface ServerState {
  /** How far the server's clock is ahead of the machine's, in milliseconds. */
  clock_offset: number
  /** Signs the links that work without a session. */
  link_key: string
  accounts: Account[]
}

/** One student. Each area adds its own object. */
export interface Account {
  id: string
  mobile: string
  created_at: number
  revisions: Partial<Record<PulseSection, number>>
}
