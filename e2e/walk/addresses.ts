// biome-ignore-all lint/style/noRestrictedImports: only the app and the shell know all addresses.

import { appPaths } from '@/app/paths'
import type { BookRecord } from '@/core/nav/bookRecord'
import { bookSections, type NavEntry, stackRoute } from '@/core/nav/navEntry'
import { pageFiles } from '@/shell/pages/pageFiles'
import { parseFragmentRoute } from '@/shell/routes/fragmentRoute'
import { tabOrder } from '@/shell/tabs/tabOrder'
import { catalog } from '../../server/library/catalog'

const books = catalog.map(({ slug }) => ({ id: slug }) as BookRecord)
const book = books.find(({ id }) => id === 'bio-11')!

/** Everything that can be on the root screen's stack. Of the fields of a page, each kind uses its own. */
const entries = [
  ...tabOrder.map(tab => ({ kind: 'tab', tab })),
  { kind: 'book', book },
  { kind: 'ai', bookId: null },
  ...bookSections.map(section => ({ kind: 'bookSection', section, chapterId: null })),
  ...Object.keys(pageFiles).map(kind => ({ kind, book, page: null, section: 'progress', chapterId: null, id: '' })),
] as NavEntry[]

/** The addresses of the root screen. The walk itself finds those that can't be known beforehand, such as a duel's. */
export const rootAddresses = [...new Set(entries.map(entry => `/${stackRoute([{ kind: 'book', book }, entry])}`))]

/** The other pages, such as the steps of the onboarding. */
export const pageAddresses = appPaths.filter(path => path !== '/' && !path.startsWith('/dev/'))

/**
 * Names the screen at an address. Two books have the same screens, and so have two duels. Returns null if the address is
 * none of the app's.
 */
export function screenAt(address: string) {
  const { pathname, hash } = new URL(address, 'http://app')
  if (pathname !== '/') return pageAddresses.find(path => path === pathname) ?? null
  const { kind, tab, section } = { tab: '', section: '', ...parseFragmentRoute(hash, books).stack.at(-1)! }
  return [kind, tab, section].join(' ').trim()
}
