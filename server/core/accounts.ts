import { randomUUID } from 'node:crypto'
import type { Area } from './area'
import type { ApiServer } from './server'
import type { Account } from './state'

export interface Accounts {
  all: () => Account[]
  byId: (id: string) => Account | undefined
  byMobile: (mobile: string) => Account | undefined
  /** A new account, with what each area gives one to begin with. */
  create: (mobile: string) => Account
}

export function createAccounts(server: () => ApiServer, areas: Area[]): Accounts {
  const all = () => server().state.accounts
  return {
    all,
    byId: id => all().find(account => account.id === id),
    byMobile: mobile => all().find(account => account.mobile === mobile),
    create: mobile => {
      const account = { id: randomUUID(), mobile, created_at: server().clock.now(), revisions: {} } as Account
      fillAccount(account, areas, server())
      all().push(account)
      return account
    },
  }
}

/** Gives an account what it lacks of any area: all of it when new, what a later version added when read from the file. */
export function fillAccount(account: Account, areas: Area[], server: ApiServer) {
  const record = account as unknown as Record<string, object | undefined>
  for (const area of areas) {
    if (area.newAccount) record[area.name] = { ...area.newAccount(account, server), ...record[area.name] }
  }
}
