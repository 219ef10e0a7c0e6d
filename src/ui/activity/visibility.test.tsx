import { act, render, screen } from '@testing-library/react'
import { useRef } from 'react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { coachAttr, findCoachTarget } from './coachTarget'
import { useInView, watchVisibility } from './visibility'

let report: (ratio: number) => void

beforeEach(() => {
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(callback: (entries: object[]) => void) {
        report = ratio => callback([{ isIntersecting: ratio > 0, intersectionRatio: ratio }])
      }
      observe() {}
      disconnect() {}
    },
  )
})
afterEach(() => vi.unstubAllGlobals())

const marksSeen = () => new Promise(resolve => setTimeout(resolve))

test('an element is seen on screen, in a shown screen that nothing covers', async () => {
  document.body.innerHTML = '<section><div><i></i></div></section>'
  const section = document.querySelector('section')!
  const seen: boolean[] = []
  const stop = watchVisibility(document.querySelector('i')!, visible => seen.push(visible))
  expect(seen).toEqual([true])

  report(0.005)
  report(0)
  report(1)
  expect(seen.splice(0)).toEqual([true, false, true])

  for (const [name, value] of [
    ['data-hidden', 'true'],
    ['data-hidden', 'false'],
    ['data-covered', ''],
  ] as const) {
    section.setAttribute(name, value)
    await marksSeen()
  }
  expect(seen.splice(0)).toEqual([false, true, false])

  stop()
  section.removeAttribute('data-covered')
  await marksSeen()
  expect(seen).toEqual([])
})

function Probe() {
  const ref = useRef<HTMLElement>(null)
  return <i ref={ref}>{JSON.stringify(useInView(ref))}</i>
}

test('visits count returns into view', () => {
  render(<Probe />)
  act(() => report(1))
  screen.getByText('{"inView":true,"visits":0}')
  act(() => report(0))
  act(() => report(1))
  screen.getByText('{"inView":true,"visits":1}')
})

test('the guided tour finds the target that is shown', () => {
  const boxes = [
    ['<b ATTR></b>', { width: 0, left: 10 }],
    ['<b ATTR></b>', { width: 50, left: -60 }],
    ['<b ATTR></b>', { width: 50, left: 5000 }],
    ['<b ATTR style="visibility: hidden"></b>', { width: 50, left: 10 }],
    ['<p data-hidden="false"><b ATTR></b></p>', { width: 50, left: 10 }],
    ['<p inert><b ATTR></b></p>', { width: 50, left: 10 }],
    ['<p aria-hidden="false"><b ATTR title="seen"></b></p>', { width: 50, left: 10 }],
  ] as const
  const [[name, value]] = Object.entries(coachAttr('nav."ai"')) as [[string, string]]
  document.body.innerHTML = boxes.map(([html]) => html.replace('ATTR', `${name}='${value}'`)).join('')
  vi.spyOn(document.documentElement, 'clientWidth', 'get').mockReturnValue(400)
  for (const [i, target] of document.querySelectorAll('b').entries()) {
    const { left, width } = boxes[i]![1]
    target.getBoundingClientRect = () => new DOMRect(left, 0, width, width)
  }
  expect(findCoachTarget('nav."ai"')?.title).toBe('seen')
  expect(findCoachTarget('other')).toBeNull()
})
