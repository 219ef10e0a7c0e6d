import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { tap } from '@/ui/activity/testTap'
import { HtmlMarkMenu } from './HtmlMenus'

test.each([
  ['that covers its mark deletes nothing until it can have been read', 400, 0],
  ['beside its mark deletes at the first tap', 90, 1],
])('a menu %s', (_where, h, early) => {
  vi.useFakeTimers()
  const onRemove = vi.fn()
  const mark = { x: 0, y: 0, w: 300, h }
  render(<HtmlMarkMenu position={{ left: 8, top: 100 }} mark={mark} onRemove={onRemove} onDismiss={() => {}} />)
  // The window hasn't seen the tap on the mark, so each of these is the first in its place.
  vi.advanceTimersByTime(450)
  tap(screen.getByText('پاک کن'), 100)
  expect(onRemove).toHaveBeenCalledTimes(early)
  vi.advanceTimersByTime(350)
  tap(screen.getByText('پاک کن'), 200)
  expect(onRemove).toHaveBeenCalledTimes(early + 1)
  vi.useRealTimers()
})
