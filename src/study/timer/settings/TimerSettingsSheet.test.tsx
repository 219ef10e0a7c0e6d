import { act, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { beforeAll, expect, test, vi } from 'vitest'
import { hydrateStudyStore } from '../../data/store/studyActions'
import { useStudyStore } from '../../data/store/studyStore'
import { startTimer } from '../../data/timer/timerActions'
import { TimerSettingsSheet } from './TimerSettingsSheet'

const read = useStudyStore.getState

beforeAll(hydrateStudyStore)

function Settings({ onClose }: { onClose: () => void }) {
  const preferences = useStudyStore(state => state.preferences)
  return (
    <>
      <div id="device-screen" />
      <TimerSettingsSheet open preferences={preferences} onClose={onClose} />
    </>
  )
}

const type = (field: HTMLElement, text: string) => {
  fireEvent.focus(field)
  fireEvent.input(field, { target: { value: text } })
}

test('what is typed during a round survives a sync reply, is kept within its limits and leaves the round alone', async () => {
  await startTimer()
  const { endsAt } = read().timer
  const onClose = vi.fn()
  render(<Settings onClose={onClose} />)
  const focus = await screen.findByLabelText<HTMLInputElement>('تمرکز')
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'تغییری نداری' }).disabled).toBe(true)

  type(focus, '۲۵۰')
  // The button can be pressed straight from the field.
  const save = screen.getByRole<HTMLButtonElement>('button', { name: 'ذخیرهٔ تغییرها' })
  expect(save.disabled).toBe(false)
  fireEvent.blur(focus)
  fireEvent.click(screen.getByRole('switch', { name: 'شروع خودکار استراحت' }))

  // A merged reply is a new record, here with one setting changed on another device.
  const { preferences, tasks, routines, sessions, timer } = read()
  const merged = { ...preferences, short_break_minutes: 9, updated_at: 'now' }
  act(() => read().replaceOffline({ tasks, routines, sessions, timer, preferences: merged } as never))
  expect(focus.value).toBe('۱۸۰')
  expect(screen.getByLabelText<HTMLInputElement>('استراحت کوتاه').value).toBe('۹')

  fireEvent.click(save)
  await waitFor(() => expect(onClose).toHaveBeenCalled())
  expect(read().preferences).toMatchObject({ focus_minutes: 180, short_break_minutes: 9, auto_start_breaks: true })
  expect(read().timer).toMatchObject({ status: 'running', endsAt, focusDurationSeconds: 180 * 60 })
})

test('a number typed and taken back is no change', async () => {
  render(<Settings onClose={() => {}} />)
  const every = await screen.findByLabelText<HTMLInputElement>('استراحت بلند بعد از')
  for (const [text, shown] of [
    ['1', '۲'],
    ['', '۲'],
    ['۴', '۴'],
  ] as const) {
    type(every, text)
    fireEvent.blur(every)
    expect(every.value).toBe(shown)
  }
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'تغییری نداری' }).disabled).toBe(true)
})
