import { randomBytes } from 'node:crypto'
import { type Accounts, createAccounts, fillAccount } from './accounts'
import type { Area } from './area'
import { type Clock, createClock } from './clock'
import { createLedger, type Ledger } from './ledger'
import { createPulse, type Pulse } from './pulse'
import { createSessions, type Sessions } from './session'
import type { ServerState } from './state'
import { createStore } from './store'

/** What routes work with. */
export interface ApiServer {
  /** The records themselves: change them in place. */
  readonly state: ServerState
  clock: Clock
  accounts: Accounts
  sessions: Sessions
  /** The student who makes a call; refuses the call when nobody is signed in. */
  signedIn: Sessions['signedIn']
  /** The only way to charge and to grant. */
  ledger: Ledger
  pulse: Pulse
  /** Keeps a change made by a GET; whatever another method changes is on disk before its answer leaves. */
  changed: () => void
  save: () => Promise<void>
  /** Back to the seed. */
  reset: () => void
  log: (line: string) => void
  /** The last sign-in code of each number. */
  codes: Map<string, string>
}

interface ServerOptions {
  dataFile: string | null
  fresh?: boolean
  log?: (line: string) => void
}

export function createApiServer(options: ServerOptions, areas: Area[]): ApiServer {
  let state = { clock_offset: 0, accounts: [] } as unknown as ServerState
  let saving: NodeJS.Timeout | undefined
  const log = options.log ?? (() => {})
  const store = createStore(options.dataFile, () => state)
  const clock = createClock(() => state)
  const accounts = createAccounts(() => server, areas)
  const sessions = createSessions(accounts.all, clock)

  const changed = () => {
    saving ??= setTimeout(() => {
      saving = undefined
      store.save().catch(error => log(`The state could not be saved: ${error}`))
    }, 500)
  }
  const pulse = createPulse(accounts.all, changed)

  const server: ApiServer = {
    get state() {
      return state
    },
    clock,
    accounts,
    sessions,
    signedIn: sessions.signedIn,
    ledger: createLedger(clock, pulse),
    pulse,
    changed,
    save: () => {
      clearTimeout(saving)
      saving = undefined
      return store.save()
    },
    reset: () => {
      state = { clock_offset: 0, accounts: [] } as unknown as ServerState
      fillState()
      for (const area of areas) area.populate?.(server)
      server.codes.clear()
      changed()
    },
    log,
    codes: new Map(),
  }

  /** A file of an earlier version lacks what came since. */
  function fillState() {
    state.link_key ??= randomBytes(32).toString('base64url')
    const record = state as unknown as Record<string, object | undefined>
    for (const area of areas) {
      if (area.seed) record[area.name] = { ...area.seed(server), ...record[area.name] }
    }
    for (const account of state.accounts) fillAccount(account, areas, server)
  }

  const kept = options.fresh ? null : store.read()
  if (kept) {
    state = kept as ServerState
    fillState()
  } else {
    server.reset()
  }
  return server
}
