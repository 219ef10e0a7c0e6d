import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { Icon } from './Icon'
import { type IconName, iconArt } from './iconArt'
import { KindIcon } from './KindIcon'

it('is an image by its label, and else passed over by screen readers', () => {
  const { container } = render(
    <>
      <Icon name="bell" label="زنگ" />
      <Icon name="bell" />
    </>,
  )
  expect(screen.getAllByRole('img')).toEqual([container.firstChild])
  expect(screen.getByRole('img').getAttribute('aria-label')).toBe('زنگ')
  expect(container.lastElementChild?.getAttribute('aria-hidden')).toBe('true')
})

it.each([
  ['back', 'right'],
  ['fwd', 'left'],
] as const)('points %s to the %s', (name, side) => {
  const [, start, , tip] = iconArt[name].match(/^M([\d.]+) ([\d.]+)l(-?[\d.]+)/)!.map(Number)
  expect(start).toBeGreaterThan(0)
  expect(Math.sign(tip!)).toBe(side === 'right' ? 1 : -1)
})

it('fills the solid triangle in the text colour also when the lines have their own', () => {
  const { container } = render(<Icon name="play" color="#B8F03C" />)
  expect(container.querySelector('svg')?.getAttribute('stroke')).toBe('#B8F03C')
  expect(container.querySelector('path')?.getAttribute('fill')).toBe('currentColor')
})

it('draws nothing in the given size for a name that it does not know', () => {
  const { container } = render(
    <>
      <Icon name={'nothing' as IconName} size={30} />
      <KindIcon name={'nothing' as 'doc'} color="#B8F03C" />
    </>,
  )
  expect([...container.children].map(svg => [svg.getAttribute('width'), svg.childElementCount])).toEqual([
    ['30', 0],
    ['22', 0],
  ])
})
