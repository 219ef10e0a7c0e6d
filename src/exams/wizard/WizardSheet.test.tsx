import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { apiFetch } from '@/core/api/apiFetch'
import { testExam } from '../testExams'
import { SetupStep } from './SetupStep'
import { WizardSheet } from './WizardSheet'
import { startOfWizard } from './wizardState'

vi.mock('@/core/api/apiFetch', () => ({ apiFetch: vi.fn() }))

beforeEach(() => {
  localStorage.clear()
  document.body.innerHTML = '<div id="device-screen"></div>'
})

const press = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }))

test('a change keeps what another device has changed since the sheet was opened', async () => {
  const exam = testExam('a')
  const newest = { ...exam, picks: { hour: ['عصر'] }, target_percent: 50 }
  vi.mocked(apiFetch).mockResolvedValue({ exams: [newest] })
  const state = { ...startOfWizard({ kind: 'edit', exam }), target: 80 }
  const onDone = vi.fn()
  render(
    <QueryClientProvider client={new QueryClient()}>
      <SetupStep program={exam.program} followed={exam} state={state} onChange={vi.fn()} onDone={onDone} />
    </QueryClientProvider>,
  )
  await press('ذخیرهٔ تغییرات')
  await waitFor(() => expect(onDone).toHaveBeenCalledWith('a'))
  const body = { program_id: 'a', picks: newest.picks, target_percent: 80, keep_others: true }
  expect(apiFetch).toHaveBeenCalledWith('/api/v1/exams/mine', expect.objectContaining({ method: 'PUT', body }))
})

test('a late answer does not close the sheet that was opened again meanwhile', async () => {
  let answer: (list: unknown) => void = () => {}
  vi.mocked(apiFetch).mockImplementation(async (path, { method = 'GET' } = {}) => {
    if (method === 'POST') return new Promise(resolve => (answer = resolve))
    return path.endsWith('programs') ? { programs: [] } : { exams: [], max_custom: 3 }
  })
  const [onClose, onSaved] = [vi.fn(), vi.fn()]
  const client = new QueryClient()
  const sheet = (open: boolean) => (
    <QueryClientProvider client={client}>
      <WizardSheet open={open} mode={{ kind: 'add' }} onClose={onClose} onSaved={onSaved} />
    </QueryClientProvider>
  )
  const { rerender } = render(sheet(true))
  await press(/^امتحان خودم/)
  fireEvent.change(await screen.findByLabelText('اسم امتحان'), { target: { value: 'شیمی' } })
  await press('اضافه کن به آزمون‌هام')
  await waitFor(() => expect(apiFetch).toHaveBeenCalledWith('/api/v1/exams/custom', expect.anything()))
  rerender(sheet(false))
  rerender(sheet(true))
  const { program } = testExam('made')
  answer({ exams: [{ program: { ...program, title: 'شیمی', custom: true } }] })
  await waitFor(() => expect(onSaved).toHaveBeenCalledExactlyOnceWith('made', false))
  expect(onClose).not.toHaveBeenCalled()
})
