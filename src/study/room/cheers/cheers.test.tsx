/*
 * Checks the stack's pop, the widget's badge and the list of senders, none of which needs a server
 * or a query client.
 */
import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { CheerStack } from './CheerStack'
import { cheerBadgeSvg } from './cheerBadgeSvg'
import { listCheerSenders } from './cheerSenders'

it('a stack pops each time that it grows, and never when it shrinks', () => {
  const { rerender } = render(<CheerStack cheers={{ clap: 3 }} />)
  const stack = () => screen.queryByRole('img')
  const first = stack()
  // One kind draws one badge, so of 3 cheers 2 are left for the number.
  expect(first?.textContent).toBe('+۲')
  rerender(<CheerStack cheers={{ clap: 4 }} />)
  const grown = stack()
  expect(grown).not.toBe(first)
  expect(grown?.getAttribute('aria-label')).toBe('امروز ۴ تشویق گرفته')
  rerender(<CheerStack cheers={{ clap: 1 }} />)
  // A smaller total leaves the growth count, and with it the element's key, as it was.
  expect(stack()).toBe(grown)
  rerender(<CheerStack cheers={{ clap: 0, wave: 2 }} />)
  expect(stack()).toBeNull()
})

// The crown has a cut but no lines; "wave" is an unknown kind and falls back to the sparkle, which
// has neither.
it.each(['crown', 'wave'])('the badge of "%s" can be encoded as it is', kind => {
  const svg = cheerBadgeSvg(kind)
  expect(new DOMParser().parseFromString(svg, 'image/svg+xml').documentElement.nodeName).toBe('svg')
  expect(() => btoa(svg)).not.toThrow()
  expect(svg).not.toContain('undefined')
})

it('counts two cheers of the same friend as from one', () => {
  const item = { avatar: {} as never, at: '', seen: false }
  const items = [
    { ...item, first_name: 'سارا', kind: 'fire' as const },
    { ...item, first_name: 'سارا', kind: 'clap' as const },
    { ...item, first_name: 'علی', kind: 'clap' as const, seen: true },
  ]
  // The 9 disagrees with the items, which shows that only their seen flags count.
  const { senders, counts } = listCheerSenders({ items, unseen: 9 })
  expect(senders.map(({ first_name }) => first_name)).toEqual(['سارا'])
  expect(counts).toEqual({ fire: 1, clap: 1 })
})
