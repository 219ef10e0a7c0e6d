import { render } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { pickVideoSource } from './brandVideo'
import { pauseWhenHidden } from './usePauseWhenHidden'
import { flaskMeasures, VelmorIcon } from './VelmorIcon'

afterEach(() => vi.restoreAllMocks())

it.each([
  { size: 24, outline: 1.2, x: 6.65, y: 6.5, width: 10.7, height: 14.6, rx: 4.2, glint: 1.3 },
  { size: 16, outline: 1.62, x: 6.86, y: 6.71, width: 10.28, height: 14.18, rx: 3.99, glint: 1.3 },
  { size: 12, outline: 2.16, x: 7.33, y: 7.18, width: 9.34, height: 13.24, rx: 3.52, glint: 1.4 },
  { size: 6, outline: 2.4, x: 8.45, y: 8.3, width: 7.1, height: 11, rx: 2.4, glint: 2.8 },
])('draws the flask of $size px with lines that stay visible', ({ size, outline, glint, ...inner }) => {
  const measures = flaskMeasures(size)
  expect(measures.outline).toBeCloseTo(outline)
  expect(measures.glint).toBeCloseTo(glint)
  for (const [side, value] of Object.entries(inner)) {
    expect(measures.inner[side as keyof typeof inner], side).toBeCloseTo(value)
  }
})

it('gives each flask its own gradients', () => {
  const { container } = render(
    <>
      <VelmorIcon />
      <VelmorIcon />
    </>,
  )
  const ids = [...container.querySelectorAll('[id]')].map(part => part.id)
  expect(ids.length).toBeGreaterThan(0)
  expect(new Set(ids).size).toBe(ids.length)
})

it.each([
  ['Apple Computer, Inc.', 'probably', 'a.mov'],
  ['Apple Computer, Inc.', '', 'a.webm'],
  ['Google Inc.', 'probably', 'a.webm'],
] as const)('picks the video for %s that answers "%s"', (vendor, answer, picked) => {
  vi.spyOn(navigator, 'vendor', 'get').mockReturnValue(vendor)
  vi.spyOn(HTMLMediaElement.prototype, 'canPlayType').mockReturnValue(answer)
  expect(pickVideoSource({ webm: 'a.webm', hevc: 'a.mov' })).toBe(picked)
})

it('holds a video while something around it is hidden or moves', async () => {
  const screen = document.createElement('div')
  const video = document.createElement('video')
  screen.setAttribute('data-hidden', 'true')
  screen.append(video)
  document.body.append(screen)
  const pause = vi.spyOn(video, 'pause')

  const release = pauseWhenHidden(video)
  const held = () => video.hasAttribute('data-smil-held')
  expect(held()).toBe(true)
  expect(pause).toHaveBeenCalled()

  screen.setAttribute('data-hidden', 'false')
  await vi.waitFor(() => expect(held()).toBe(false))
  screen.setAttribute('data-anim', '')
  await vi.waitFor(() => expect(held()).toBe(true))
  release?.()
  expect(held()).toBe(false)
  expect(video.hasAttribute('data-paused')).toBe(false)
})
