import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { mergeClassNames } from '../mergeClassNames'
import { Button } from './Button'

test('a loading button keeps its label, shows no other visual and takes no press', () => {
  const onClick = vi.fn()
  const visuals = { icon: <i data-testid="icon" />, trailing: <i data-testid="trailing" /> }
  const { rerender } = render(
    <Button {...visuals} onClick={onClick}>
      ادامه
    </Button>,
  )
  const button = screen.getByRole('button', { name: 'ادامه' })
  fireEvent.click(button)
  expect(onClick).toHaveBeenCalledTimes(1)

  rerender(
    <Button {...visuals} onClick={onClick} loading>
      ادامه
    </Button>,
  )
  fireEvent.click(button)
  expect(onClick).toHaveBeenCalledTimes(1)
  expect(button.textContent).toBe('ادامه')
  expect(screen.queryByTestId('icon')).toBeNull()
  expect(screen.queryByTestId('trailing')).toBeNull()
})

test.each([
  [['w-full', { 'w-40': true, 'w-10': false }], 'w-40'],
  [['rounded-vm-lg', 'rounded-full'], 'rounded-full'],
  [['rounded-full', ['rounded-vm-xl']], 'rounded-vm-xl'],
  [['text-[15px] text-on-brand', 'text-danger'], 'text-[15px] text-danger'],
  [['shadow-vm-brand inset-ring', 'shadow-vm-card'], 'inset-ring shadow-vm-card'],
  [['bg-grad-brand', null, undefined, 'bg-surf'], 'bg-surf'],
  [['transition-colors duration-200', 'press-96'], 'press-96'],
])('of the classes %j stays %s', (given, left) => {
  expect(mergeClassNames(...given)).toBe(left)
})
