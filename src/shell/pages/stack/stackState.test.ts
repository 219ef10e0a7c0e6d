import { expect, test } from 'vitest'
import { pullDistance } from './pullGesture'
import { changeStack, endTransition, keysOf, type StackPage, type StackState, startStack } from './stackState'

const page = (key: string): StackPage => ({
  key,
  motion: key === 'focus' || key === 'reader' ? 'rise' : 'slide',
  scroll: key !== 'tabs' && key !== 'focus' && key !== 'reader',
  element: null,
})
const pages = (keys: string) => keys.split(' ').map(page)

function planOf(before: string, after: string) {
  const plan = changeStack(startStack(pages(before)), pages(after), true).transition?.plan
  return plan ? `${plan.type} ${plan.motion} ${plan.leave} → ${plan.enter}` : null
}

test.each([
  ['tabs', 'tabs book', 'push slide tabs → book'],
  ['tabs book', 'tabs book reader', 'push rise book → reader'],
  ['tabs book reader', 'tabs book', 'pop rise reader → book'],
  ['tabs book reader', 'tabs', 'pop rise reader → tabs'],
  ['tabs book', 'tabs other', 'replace slide book → other'],
  ['tabs book', 'tabs book', null],
  ['tabs book room', 'tabs room', null],
])('from "%s" to "%s": %s', (before, after, plan) => {
  expect(planOf(before, after)).toBe(plan)
})

test('the last two scrolling pages that were left stay, until they come back or others push them out', () => {
  const go = (state: StackState, keys: string) => endTransition(changeStack(state, pages(keys), true))
  let state = startStack(pages('tabs'))
  const seen = ['tabs a', 'tabs', 'tabs b', 'tabs focus', 'tabs a', 'tabs c', 'tabs d', 'tabs'].map(keys => {
    state = go(state, keys)
    return keysOf(state.kept).join(' ')
  })
  expect(seen).toEqual(['', 'a', 'a', 'a b', 'b', 'b a', 'a c', 'c d'])
  expect(state.standing).toEqual(['tabs', 'c', 'd'])
})

test.each([
  [-50, 0],
  [120, 60],
  [184, 80],
  [900, 128],
])('a finger %i px below its start has pulled the disc %i px', (travel, distance) => {
  expect(pullDistance(travel)).toBeCloseTo(distance)
})
