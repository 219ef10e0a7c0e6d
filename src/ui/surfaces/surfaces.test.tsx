/*
 * Renders a list row, a feature card and a section heading, and checks what each one offers to
 * press: where a link leads, and when a pill, a chevron or a button appears. The card and the
 * heading are rendered again with other props, so each step differs from the last by one prop.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { takeOpenHash } from '@/core/links/openHash'
import { FeatureCard } from './FeatureCard'
import { ListRow } from './ListRow'
import { SectionHeading } from './SectionHeading'

test('a row with an address of the app hands its screen to the root page and still runs its own handler', () => {
  const onClick = vi.fn()
  render(<ListRow title="اتاق مطالعه" href="#/study/crowd" onClick={onClick} />)
  const link = screen.getByRole('link')
  expect(link.getAttribute('href')).toBe('/#/study/crowd')
  const followed = fireEvent.click(link)
  // fireEvent.click returns false when a handler has prevented the default, so the browser does
  // not follow the link itself.
  expect(followed).toBe(false)
  expect(takeOpenHash()).toBe('#/study/crowd')
  expect(onClick).toHaveBeenCalledTimes(1)
})

test('a row with an address elsewhere opens a window that learns nothing of this one', () => {
  render(<ListRow title="درس‌نامه" href="https://example.com/" />)
  const link = screen.getByRole('link')
  // With noreferrer the new window gets neither a referrer nor an opener.
  expect([link.getAttribute('target'), link.getAttribute('rel')]).toEqual(['_blank', 'noreferrer'])
})

test('a feature card shows its pill only with a tone, and a chevron only without one', () => {
  const chevron = () => screen.getByRole('button').querySelector('svg')
  const { rerender } = render(<FeatureCard title="تمرکز" onClick={() => {}} />)
  expect(chevron()).not.toBeNull()
  rerender(<FeatureCard title="تمرکز" cta="شروع" onClick={() => {}} />)
  // The case in between: a cta without a tone already removes the chevron, but its text is not
  // shown.
  expect(chevron()).toBeNull()
  expect(screen.queryByText('شروع')).toBeNull()
  rerender(<FeatureCard title="تمرکز" cta="شروع" tone="#B8F03C" onClick={() => {}} />)
  expect(screen.getByText('شروع')).toBeTruthy()
})

test('a heading offers its action only when something would happen', () => {
  const { rerender } = render(<SectionHeading action="همه">کتاب‌ها</SectionHeading>)
  expect(screen.queryByRole('button')).toBeNull()
  rerender(
    <SectionHeading action="همه" onAction={() => {}}>
      کتاب‌ها
    </SectionHeading>,
  )
  expect(screen.getByRole('button', { name: 'همه' })).toBeTruthy()
})
