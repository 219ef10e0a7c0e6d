import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { formatPersianNumber } from '@/core/format/persian'
import { CompletionMark } from './CompletionMark'
import { CountUp } from './CountUp'
import { ProgressBar } from './ProgressBar'
import { ShimmerImage } from './ShimmerImage'

test.each([
  [1.3, '100'],
  [-0.2, '0'],
  [0.505, '51'],
])('a bar at %f reports %s', (value, reported) => {
  render(<ProgressBar value={value} label="فصل" />)
  expect(screen.getByRole('progressbar', { name: 'فصل' }).getAttribute('aria-valuenow')).toBe(reported)
})

test('a completion mark names only its two ends', () => {
  const { rerender } = render(<CompletionMark progress={1.2} />)
  expect(screen.getByRole('img', { name: 'تمام شده' })).toBeTruthy()
  rerender(<CompletionMark progress={0} />)
  expect(screen.getByRole('img', { name: 'شروع نشده' })).toBeTruthy()
  rerender(<CompletionMark progress={0.5} />)
  expect(screen.queryByRole('img')).toBeNull()
})

test('a number counts up, but jumps where nobody sees it', async () => {
  const written: number[] = []
  const format = (value: number) => {
    written.push(value)
    return formatPersianNumber(value)
  }
  const draw = (value: number) => <CountUp className="count" value={value} duration={0.2} format={format} />
  const { container, rerender } = render(draw(10))
  const number = container.querySelector('.count')!
  expect(number.textContent).toBe('۱۰')

  rerender(draw(1250))
  expect(number.textContent).toBe('۱۰')
  await vi.waitFor(() => expect(number.textContent).toBe('۱٬۲۵۰'))
  expect(written.some(value => value > 10 && value < 1250)).toBe(true)

  number.checkVisibility = () => false
  rerender(draw(3000))
  expect(number.textContent).toBe('۳٬۰۰۰')
})

const picture = () => screen.getByRole('img')
const placeholder = () => picture().previousElementSibling

beforeEach(() => {
  vi.spyOn(HTMLImageElement.prototype, 'complete', 'get').mockReturnValue(false)
})

test('a picture fades in over its placeholder once, and is there at once the next time', async () => {
  vi.spyOn(HTMLImageElement.prototype, 'naturalWidth', 'get').mockReturnValue(96)
  const first = render(<ShimmerImage src="/cover.webp" alt="زیست" />)
  expect(picture().className).toContain('opacity-0')
  await act(async () => fireEvent.load(picture()))
  expect(picture().className).not.toContain('opacity-0')
  expect(placeholder()).not.toBeNull()
  await vi.waitFor(() => expect(placeholder()).toBeNull())

  first.unmount()
  render(<ShimmerImage src="/cover.webp" alt="زیست" />)
  expect(picture().className).not.toContain('opacity-0')
  expect(placeholder()).toBeNull()
})

test('a picture that fails keeps its placeholder and says so once', async () => {
  vi.spyOn(HTMLImageElement.prototype, 'naturalWidth', 'get').mockReturnValue(0)
  const onError = vi.fn()
  render(<ShimmerImage src="/broken.webp" alt="زیست" onError={onError} />)
  await act(async () => fireEvent.error(picture()))
  await act(async () => fireEvent.error(picture()))
  expect(onError).toHaveBeenCalledTimes(1)
  expect(placeholder()).not.toBeNull()
})
