import type { PulseSection } from '@/core/bus/invalidationBus'
import type { Account } from './state'

export interface Pulse {
  /** Tells the student's windows that data of these sections changed. */
  raise: (account: Account, ...sections: PulseSection[]) => void
  /** The same for every student. */
  raiseForAll: (...sections: PulseSection[]) => void
}

export function createPulse(accounts: () => Account[], changed: () => void): Pulse {
  const raise: Pulse['raise'] = (account, ...sections) => {
    for (const section of sections) account.revisions[section] = (account.revisions[section] ?? 0) + 1
    changed()
  }
  return {
    raise,
    raiseForAll: (...sections) => {
      for (const account of accounts()) raise(account, ...sections)
    },
  }
}
