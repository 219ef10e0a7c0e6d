import { fireEvent, render, screen } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, test, vi } from 'vitest'
import { signalTour } from '@/guides/tour/tourEngine'
import { TeacherPicker } from './TeacherPicker'
import { sampleText } from './TeacherStage'

vi.mock('@/guides/tour/tourEngine', () => ({ signalTour: vi.fn() }))
vi.mock('../sheet/ZerivuPanelSheet', () => ({
  ZerivuPanelSheet: ({ children, footer }: Record<'children' | 'footer', ReactNode>) => (
    <>
      {children}
      {footer}
    </>
  ),
}))

const teachers = ['professor', 'new_one'].map(id => ({ id, label: `معلم ${id}`, hint: '', sample: '' }))

test.each([
  ['a first choice', null, 'با «معلم professor» جواب بده', ['professor']],
  ['the present teacher', 'new_one', 'همین خوبه', []],
])('%s is confirmed, and only a change is stored', (_, currentId, button, picked) => {
  const host = { samples: false, onPick: vi.fn(), onClose: vi.fn() }
  render(<TeacherPicker open teachers={teachers} currentId={currentId} layer={90} {...host} />)
  fireEvent.click(screen.getByRole('button', { name: button }))
  expect(host.onPick.mock.calls.flat()).toEqual(picked)
  expect(signalTour).toHaveBeenLastCalledWith('zerivu.teacher.picked')
  expect(host.onClose).toHaveBeenCalled()
})

test('a tap on a face is only a look, which the next opening forgets', () => {
  const host = { teachers, samples: false, currentId: 'professor', layer: 90, onPick: vi.fn(), onClose: vi.fn() }
  const { rerender } = render(<TeacherPicker open {...host} />)
  fireEvent.click(screen.getByRole('radio', { name: 'معلم new_one' }))
  screen.getByRole('button', { name: 'با «معلم new_one» جواب بده' })
  rerender(<TeacherPicker open={false} {...host} />)
  rerender(<TeacherPicker open {...host} />)
  screen.getByRole('button', { name: 'همین خوبه' })
  expect(host.onPick).not.toHaveBeenCalled()
})

test('a sample loses its quotation marks, but not a single one', () => {
  expect([' « سلام » ', '«سلام» گفت', 'سلام'].map(sampleText)).toEqual(['سلام', '«سلام» گفت', 'سلام'])
})
