import { act, fireEvent, render, screen } from '@testing-library/react'
import { Activity } from 'react'
import { expect, test, vi } from 'vitest'
import { testQuestion } from '../../testQuiz'
import { EssayAnswer } from '../EssayAnswer'
import { toBase64, wavFile } from './encodeWav'
import { VoiceAnswerButton } from './VoiceAnswerButton'

test('the recording is sent as 16 kHz, mono, 16 bits', () => {
  const file = wavFile(new Float32Array([0, 1, -1, 2, 0.5]))
  const view = new DataView(file.buffer)
  expect(atob(toBase64(file)).replace(/[^A-Za-z]/g, '')).toMatch(/^RIFF.*WAVEfmt.*data/)
  const header = [4, 24, 28, 40].map(at => view.getUint32(at, true))
  expect(header).toEqual([46, 16_000, 32_000, 10])
  expect([20, 22, 32, 34].map(at => view.getUint16(at, true))).toEqual([1, 1, 2, 16])
  const samples = [0, 1, 2, 3, 4].map(index => view.getInt16(44 + 2 * index, true))
  expect(samples).toEqual([0, 32_767, -32_768, 32_767, 16_383])
})

test('a card that goes while the student is asked for the microphone closes it at once', async () => {
  const track = { stop: vi.fn() }
  let allow!: (stream: unknown) => void
  const getUserMedia = () => new Promise(resolve => (allow = resolve))
  const Recorder = vi.fn()
  vi.stubGlobal('MediaRecorder', Recorder)
  vi.stubGlobal('navigator', Object.assign(Object.create(navigator), { mediaDevices: { getUserMedia } }))
  const onProblem = vi.fn()
  const listeners = { onText: vi.fn(), onProblem, onBusy: vi.fn() }
  const button = <VoiceAnswerButton kind="text" question="؟" disabled={false} {...listeners} />
  const { unmount } = render(button)
  fireEvent.click(screen.getByRole('button'))
  unmount()
  await act(async () => allow({ getTracks: () => [track] }))
  expect(track.stop).toHaveBeenCalled()
  expect(Recorder).not.toHaveBeenCalled()
  expect(onProblem.mock.calls).toEqual([[null]])
})

class SilentRecorder {
  static isTypeSupported = () => true
  state = 'recording'
  mimeType = 'audio/webm'
  onstop?: () => void
  start() {}
  stop() {
    this.state = 'inactive'
    queueMicrotask(() => this.onstop?.())
  }
}

test('an essay can’t be sent while she speaks, and can again when nothing was heard or its page was covered', async () => {
  vi.stubGlobal('MediaRecorder', SilentRecorder)
  const getUserMedia = async () => ({ getTracks: () => [{ stop() {} }] })
  vi.stubGlobal('navigator', Object.assign(Object.create(navigator), { mediaDevices: { getUserMedia } }))
  const onDraft = vi.fn()
  const show = (mode: 'visible' | 'hidden') => (
    <Activity mode={mode}>
      <EssayAnswer quizId="quiz" question={testQuestion('a', { type: 'essay' })} disabled={false} onDraft={onDraft} />
    </Activity>
  )
  const { rerender } = render(show('visible'))
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'چون داغ است' } })
  const press = (name: string) => act(async () => void fireEvent.click(screen.getByRole('button', { name })))

  await press('جواب رو بگو')
  expect(onDraft).toHaveBeenLastCalledWith(null)
  await press('تموم شد')
  expect(onDraft).toHaveBeenLastCalledWith({ text: 'چون داغ است' })

  await press('جواب رو بگو')
  expect(onDraft).toHaveBeenLastCalledWith(null)
  await act(async () => rerender(show('hidden')))
  await act(async () => rerender(show('visible')))
  expect(onDraft).toHaveBeenLastCalledWith({ text: 'چون داغ است' })
  screen.getByRole('button', { name: 'جواب رو بگو' })
})
