/*
 * Tests the widget layer through the DOM it renders: how long a tap lasts, when the clock reads
 * the time, and where each widget is drawn. The clock and all timers are faked, so time passes
 * only when a test moves it.
 */
import { act, fireEvent, render } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { defaultAvatar } from '../data/avatar'
import { type WidgetId, widgetIds } from '../data/roomWidgets'
import { RoomScene } from '../scene/RoomScene'
import { clockAngles } from './art/ClockArt'
import { RoomWidgetLayer } from './RoomWidgetLayer'

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

const widgetsIn = (root: Element) => [...root.querySelectorAll<SVGElement>('[data-widget]')]
const widget = (root: Element, id: WidgetId) => root.querySelector(`[data-widget="${id}"]`)!
/**
 * The mark sits on the first child of a widget, not on the element with data-widget. The empty
 * array makes flatMap drop widgets at rest.
 */
const reacting = (root: Element) =>
  widgetsIn(root).flatMap(({ dataset, firstElementChild }) =>
    firstElementChild!.hasAttribute('data-react') ? dataset.widget : [],
  )
/**
 * Advancing inside act lets React apply the updates that the timers cause before the next
 * assertion.
 */
const wait = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

test('a tapped widget reacts for its time, however often it is tapped, until another one is', async () => {
  const { container } = render(<RoomWidgetLayer framing="room" widgets={['cat', 'hamster']} interactive />)
  fireEvent.click(widget(container, 'cat'))
  await wait(1500)
  fireEvent.click(widget(container, 'cat'))
  expect(reacting(container)).toEqual(['cat'])
  // The total is now 1900 ms since the first tap. Had the second tap restarted the reaction, it
  // would last until 3400 ms and the cat would still be listed.
  await wait(400)
  expect(reacting(container)).toEqual([])

  fireEvent.click(widget(container, 'cat'))
  await wait(1500)
  fireEvent.click(widget(container, 'hamster'))
  // The cat's own time runs out 400 ms into this wait, which must not end the hamster's reaction.
  await wait(1500)
  expect(reacting(container)).toEqual(['hamster'])
})

test('the clock is set anew when the scene comes back into view', async () => {
  const start = (root: Element) =>
    widget(root, 'clock').querySelector<SVGElement>('.scene_hand')!.style.getPropertyValue('--start')
  vi.setSystemTime(new Date(2027, 0, 5, 3, 0))
  const layer = (wakes: number) => <RoomWidgetLayer framing="room" widgets={['clock']} wakes={wakes} />
  const { container, rerender } = render(layer(0))
  vi.setSystemTime(new Date(2027, 0, 5, 18, 0))
  // With wakes unchanged the hand keeps the angle for 3:00, although the time is already 18:00.
  rerender(layer(0))
  expect(start(container)).toBe('90deg')
  rerender(layer(1))
  expect(start(container)).toBe('180deg')

  // The hands move smoothly: 15.5 s * 6 = 93, (30 + 15.5 / 60) * 6 = 181.55, and about 3.5043 h *
  // 30 = 105.13.
  const afternoon = clockAngles(new Date(2027, 0, 5, 15, 30, 15, 500))
  expect(afternoon.hour).toBeCloseTo(105.13, 2)
  expect(afternoon).toMatchObject({ minute: 181.55, second: 93 })
})

test('every widget is drawn once: in one band of the room, and in one layer at the desk', () => {
  const room = render(<RoomScene config={defaultAvatar} widgets={widgetIds} />).container
  expect(
    widgetsIn(room)
      .map(({ dataset }) => dataset.widget)
      .sort(),
  ).toEqual([...widgetIds].sort())

  const [back, front] = (['back', 'front'] as const).map(layer =>
    widgetsIn(render(<RoomWidgetLayer framing="desk" layer={layer} widgets={widgetIds} />).container).map(
      ({ dataset }) => dataset.widget,
    ),
  )
  // The order counts as well: both lists follow the rising z of the table.
  expect(back).toEqual(['clock', 'poster', 'torch', 'owl', 'fireflies', 'lantern'])
  expect(front).toEqual(['fish', 'gramophone', 'lava', 'hamster', 'cat', 'dino', 'lights'])
})
