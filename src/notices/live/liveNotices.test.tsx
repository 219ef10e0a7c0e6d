import { act, render } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useNavStack } from '@/core/nav/navStack'
import { showToast } from '@/ui/toast/toast'
import { LiveNoticeToast, splitEmoji } from './LiveNoticeToast'
import { showLiveNotice } from './liveNotices'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('a notice that comes by two ways shows once; later it shows again', () => {
  const shown = vi.spyOn(showToast, 'custom').mockReturnValue('')
  const turn = { kind: 'duel_turn', title: '⚔️ نوبت توئه', body: '', url: '/#/duels', tag: null }
  showLiveNotice(turn)
  vi.advanceTimersByTime(5000)
  showLiveNotice({ ...turn, url: '#/duels', tag: 'duel' })
  expect(shown).toHaveBeenCalledTimes(1)
  vi.advanceTimersByTime(86_000)
  showLiveNotice(turn)
  expect(shown).toHaveBeenCalledTimes(2)
})

test('a notice doesn’t lie over the duel that it is about', () => {
  const shown = vi.spyOn(showToast, 'custom').mockReturnValue('')
  useNavStack.setState({
    stack: [
      { kind: 'tab', tab: 'study' },
      { kind: 'duel', id: 'one' },
    ],
  })
  const turnOf = (id: string) => ({
    kind: 'duel_turn',
    title: 'نوبت توئه',
    body: '',
    url: `/#/study/duel/${id}`,
    tag: null,
  })
  showLiveNotice(turnOf('one'))
  expect(shown).not.toHaveBeenCalled()
  showLiveNotice(turnOf('two'))
  expect(shown).toHaveBeenCalledTimes(1)
})

test('a notice goes when its duel is opened by another way', () => {
  const dismiss = vi.spyOn(showToast, 'dismiss').mockReturnValue()
  useNavStack.setState({ stack: [{ kind: 'tab', tab: 'home' }] })
  const looks = { title: 'نوبت توئه', body: '', tone: '', action: null }
  render(<LiveNoticeToast {...looks} url="/#/study/duel/one" onOpen={vi.fn()} toastId="t" />)
  expect(dismiss).not.toHaveBeenCalled()
  act(() => useNavStack.setState({ stack: [{ kind: 'duel', id: 'one' }] }))
  expect(dismiss).toHaveBeenCalledExactlyOnceWith('t')
})

test.each([
  ['👨‍👩‍👧 خانواده', '👨‍👩‍👧', 'خانواده'],
  ['❤️بازی', '❤️', 'بازی'],
  ['👍🏽 آفرین', '👍🏽', 'آفرین'],
  ['نوبت توئه ⚔️', null, 'نوبت توئه ⚔️'],
])('the emoji of "%s"', (title, emoji, text) => expect(splitEmoji(title)).toEqual({ emoji, text }))
