import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { wait } from '@/core/time/wait'
import { tap } from '@/ui/activity/testTap'
import { InlineConfirm } from './InlineConfirm'

test('a double tap only asks, and forgets nothing', async () => {
  const onConfirm = vi.fn()
  render(
    <InlineConfirm
      yes="yes"
      no="no"
      busy={false}
      onConfirm={onConfirm}
      trigger={ask => (
        <button type="button" onClick={ask}>
          forget
        </button>
      )}
    />,
  )
  const press = (name: string) => tap(screen.getByRole('button', { name }))
  press('forget')
  press('yes')
  expect(onConfirm).not.toHaveBeenCalled()
  await wait(700)
  press('yes')
  expect(onConfirm).toHaveBeenCalledOnce()
})
