import { render } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { pickVideoSource } from './brandVideo'
import { BurningMarkArt } from './burn/BurningMarkArt'
import { SparkFlame } from './SparkFlame'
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

it.each([
  ['flask', <VelmorIcon key="flask" />],
  ['burning mark', <BurningMarkArt key="mark" size={150} label="" />],
  ['spark flame', <SparkFlame key="flame" />],
])('gives each %s its own gradients', (_, mark) => {
  const { container } = render(
    <>
      <p>{mark}</p>
      <p>{mark}</p>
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

// A browser says nothing about either mistake: it drops an animation whose lists differ in length, and jumps between
// outlines whose commands differ.
it.each([
  ['burning mark', <BurningMarkArt key="mark" size={150} label="" />],
  ['spark flame', <SparkFlame key="flame" />],
])('gives the %s only loops that a browser can blend', (_, mark) => {
  const loops = [...render(mark).container.querySelectorAll('animate')]
  expect(loops.length).toBeGreaterThan(0)
  for (const loop of loops) {
    const list = (name: string) => loop.getAttribute(name)?.split(';')
    const values = list('values')!
    const times = list('keyTimes')!.map(Number)
    expect(times).toHaveLength(values.length)
    expect([0, ...times.slice(1, -1).sort((one, other) => one - other), 1]).toEqual(times)
    if (list('keySplines')) expect(list('keySplines')).toHaveLength(values.length - 1)
    if (loop.getAttribute('attributeName') !== 'd') continue
    expect(new Set(values.map(outline => outline.replace(/-?[\d.]+/g, '#'))).size).toBe(1)
  }
})

it('plays the flame video only while its screen is shown', async () => {
  const play = vi.spyOn(HTMLMediaElement.prototype, 'play').mockResolvedValue()
  const pause = vi.spyOn(HTMLMediaElement.prototype, 'pause')
  const { container } = render(<SparkFlame video={{ webm: 'a.webm' }} />)
  expect(container.querySelector('video')!.getAttribute('src')).toBe('a.webm')
  expect(play).toHaveBeenCalledTimes(1)
  container.setAttribute('data-covered', '')
  await vi.waitFor(() => expect(pause).toHaveBeenCalled())
  container.removeAttribute('data-covered')
  await vi.waitFor(() => expect(play).toHaveBeenCalledTimes(2))
})
