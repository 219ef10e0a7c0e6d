import { render } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { FlagGate } from './FlagGate'

test('a page whose flag is off leaves each time it is opened, once', () => {
  const onBack = vi.fn()
  const gate = (entry: { kind: 'memory' }) => (
    <FlagGate flag="zerivu_memory" entry={entry} onBack={() => onBack()}>
      page
    </FlagGate>
  )
  const first = { kind: 'memory' } as const
  const { rerender } = render(gate(first))
  rerender(gate(first))
  expect(onBack).toHaveBeenCalledTimes(1)
  rerender(gate({ kind: 'memory' }))
  expect(onBack).toHaveBeenCalledTimes(2)
})
