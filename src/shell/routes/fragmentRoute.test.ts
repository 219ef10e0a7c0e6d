import { expect, test } from 'vitest'
import type { BookRecord } from '@/core/nav/bookRecord'
import { stackRoute } from '@/core/nav/navEntry'
import { parseFragmentRoute, parseHandoutLink } from './fragmentRoute'

const books = [{ id: 'bio-11' }] as BookRecord[]

/** The routes of the stack's screens, bottom first. */
const routesOf = (fragment: string) => {
  const { stack } = parseFragmentRoute(fragment, books)
  return stack.map((_, index) => stackRoute(stack.slice(0, index + 1))).join(' ')
}

test.each([
  ['', '#/home'],
  ['#/profile/anything', '#/profile'],
  ['#/unknown/words?x=1', '#/home'],
  ['#/study/tasks', '#/study'],
  ['#/study/duels', '#/study #/study/duels'],
  ['#/study/duel/abc%20d', '#/study #/study/duels #/study/duel/abc%20d'],
  ['#/study/duel/%E0%A4%A', '#/home'],
  ['#/study/duel', '#/study'],
  ['#/study/crowd', '#/study #/study/crowd'],
  ['#/focus', '#/study #/focus'],
  ['#/gift', '#/home #/gift'],
  ['#/memory', '#/profile #/memory'],
  ['#/ai', '#/home #/ai'],
  ['#/handout/77?code=X1', '#/library'],
  ['#/handout', '#/home'],
  ['#/book', '#/home'],
  ['#/book/bio-11', '#/library #/book/bio-11'],
  ['#/book/bio-11/unknown', '#/library #/book/bio-11'],
  ['#/book/bio-11/read?r=v2&p=12', '#/library #/book/bio-11 #/book/bio-11/read?r=v2&p=12'],
  ['#/book/bio-11/read?r=&p=1.5', '#/library #/book/bio-11 #/book/bio-11/read'],
  ['#/book/bio-11/ai', '#/library #/book/bio-11 #/book/bio-11/ai'],
  ['#/book/bio-11/chapter/c3', '#/library #/book/bio-11 #/book/bio-11/chapter/c3'],
])('the fragment %s opens %s', (fragment, routes) => {
  expect(routesOf(fragment)).toBe(routes)
})

test('a link to a book that is not known yet waits in the library with all that it asks for', () => {
  const { stack, pending } = parseFragmentRoute('#/book/new/read?r=v2&p=12', books)
  expect(stackRoute(stack)).toBe('#/library')
  expect(pending).toEqual({ ref: 'new', deep: 'read', section: null, at: { resourceId: 'v2', page: 12 } })
})

test('the link of a handout carries its code', () => {
  expect(parseHandoutLink('#/handout/7%207?code=%20X1%20')).toEqual({ resourceId: '7 7', code: 'X1' })
  expect(parseHandoutLink('#/handout/77')).toEqual({ resourceId: '77', code: null })
  expect(parseHandoutLink('#/library')).toBeNull()
})
