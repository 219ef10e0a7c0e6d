import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { wait } from '@/core/time/wait'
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
  const tap = (name: string) => fireEvent.click(screen.getByRole('button', { name }), { detail: 1 })
  tap('forget')
  tap('yes')
  expect(onConfirm).not.toHaveBeenCalled()
  await wait(700)
  tap('yes')
  expect(onConfirm).toHaveBeenCalledOnce()
})
