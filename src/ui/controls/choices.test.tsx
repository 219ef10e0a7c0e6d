import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { Checkbox } from './Checkbox'
import { SearchField } from './SearchField'
import { SegmentedControl } from './SegmentedControl'
import { Slider } from './Slider'
import { UnderlineTabs } from './UnderlineTabs'

const press = (key: string) => fireEvent.keyDown(screen.getByRole('slider'), { key })

test.each([
  ['rtl', 40, 'ArrowLeft', 41],
  ['rtl', 40, 'ArrowRight', 39],
  ['ltr', 40, 'ArrowLeft', 39],
  ['ltr', 40, 'ArrowRight', 41],
  ['rtl', 40, 'ArrowUp', 41],
  ['rtl', 40, 'Home', 5],
  ['rtl', 40, 'End', 120],
  ['rtl', 150, 'ArrowUp', 120],
  ['rtl', 120, 'ArrowLeft', null],
  ['rtl', 40, 'Tab', null],
] as const)('a %s slider at %i takes %s for %s', (dir, value, key, expected) => {
  const onChange = vi.fn()
  render(<Slider label="زمان" dir={dir} min={5} max={120} value={value} onChange={onChange} />)
  press(key)
  expect(onChange.mock.calls).toEqual(expected === null ? [] : [[expected]])
})

test.each([
  ['rtl', 92],
  ['ltr', 28],
] as const)(
  'a press near the left end of a %s slider gives %i, and a drag follows the pointer until it lets go',
  (dir, pressed) => {
    const onChange = vi.fn()
    render(<Slider label="زمان" dir={dir} min={20} max={100} value={50} onChange={onChange} />)
    const bar = screen.getByRole('slider').parentElement!
    const area = bar.parentElement!
    bar.getBoundingClientRect = () => new DOMRect(100, 0, 200, 8)
    let held = false
    area.setPointerCapture = () => (held = true)
    area.hasPointerCapture = () => held

    fireEvent.pointerMove(area, { clientX: 200 })
    expect(onChange).not.toHaveBeenCalled()
    fireEvent.pointerDown(area, { clientX: 120 })
    fireEvent.pointerMove(area, { clientX: 220 })
    fireEvent.pointerMove(area, { clientX: dir === 'rtl' ? -50 : 900 })
    expect(onChange.mock.calls.flat()).toEqual([pressed, dir === 'rtl' ? 52 : 68, 100])
  },
)

test('a slider with one possible value never reports a change', () => {
  const onChange = vi.fn()
  render(<Slider label="زمان" min={7} max={7} value={7} onChange={onChange} />)
  for (const key of ['ArrowUp', 'ArrowDown', 'Home', 'End']) press(key)
  expect(onChange).not.toHaveBeenCalled()
})

test('tabs report each press, mark only a value that exists, and follow the arrow keys', () => {
  const onChange = vi.fn()
  const tabs = [
    { value: 'tasks', label: 'کارها', count: 0 },
    { value: 'exams', label: 'آزمون‌ها' },
  ]
  const { rerender } = render(
    <div dir="rtl" style={{ direction: 'rtl' }}>
      <UnderlineTabs tabs={tabs} value="tasks" onChange={onChange} />
    </div>,
  )
  const [tasks, exams] = screen.getAllByRole('tab')
  expect(tasks!.textContent).toBe('کارها0')
  expect(exams!.textContent).toBe('آزمون‌ها')
  fireEvent.click(tasks!)
  expect(onChange).toHaveBeenCalledWith('tasks')

  tasks!.focus()
  fireEvent.keyDown(tasks!, { key: 'ArrowLeft' })
  expect(document.activeElement).toBe(exams)

  rerender(<SegmentedControl segments={tabs} value={null} onChange={onChange} />)
  expect(screen.queryByRole('tab', { selected: true })).toBeNull()
})

test('a box that is done by other means reads as checked and can still be checked', () => {
  const onChange = vi.fn()
  render(<Checkbox checked={false} done label="بیست تست فیزیک" onChange={onChange} />)
  fireEvent.click(screen.getByRole('checkbox', { checked: true }))
  expect(onChange).toHaveBeenCalledWith(true)
})

test('the search field hands on the text as typed and clears it', () => {
  const onChange = vi.fn()
  const { rerender } = render(<SearchField value="زیست" onChange={onChange} placeholder="جست‌وجو" />)
  fireEvent.change(screen.getByRole('searchbox', { name: 'جست‌وجو' }), { target: { value: ' زیست ۲ ' } })
  fireEvent.click(screen.getByRole('button'))
  expect(onChange.mock.calls).toEqual([[' زیست ۲ '], ['']])
  rerender(<SearchField value="" onChange={onChange} placeholder="جست‌وجو" />)
  expect(screen.queryByRole('button')).toBeNull()
})
