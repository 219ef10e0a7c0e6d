import { expect, test } from 'vitest'
import { type Crossfade, emptyCrossfade, isFading, markUp, settle, wantPicture } from './crossfade'

const steps: Record<string, (state: Crossfade) => Crossfade> = {
  aurora: state => wantPicture(state, null),
  rain: state => wantPicture(state, { src: 'rain', poster: null }),
  snow: state => wantPicture(state, { src: 'snow', poster: null }),
  'rain up': state => markUp(state, 'rain'),
  'snow up': state => markUp(state, 'snow'),
  later: state => (isFading(state) ? settle(state) : state),
}

/** What is drawn, from back to front. */
function drawnAfter(...names: string[]) {
  const state = names.reduce((state, name) => steps[name]!(state), emptyCrossfade)
  return [state.isCovered ? [] : 'aurora', state.previous?.src ?? [], state.wanted?.src ?? []].flat().join(' ')
}

test.each([
  ['a video that loads slowly leaves the aurora', ['rain', 'later'], 'aurora rain'],
  ['a video hides the aurora once it has faded in', ['rain', 'rain up', 'later'], 'rain'],
  ['a second video fades in over the first', ['rain', 'rain up', 'later', 'snow', 'later', 'snow up'], 'rain snow'],
  ['and the first one goes', ['rain', 'rain up', 'later', 'snow', 'snow up', 'later'], 'snow'],
  ['the aurora returns beneath the last video', ['rain', 'rain up', 'later', 'aurora'], 'aurora rain'],
  ['and the video goes', ['rain', 'rain up', 'later', 'aurora', 'later'], 'aurora'],
  ['a video that has only just come up does not vanish', ['rain', 'rain up', 'aurora'], 'aurora rain'],
  ['nor does the aurora under it', ['rain', 'rain up', 'snow', 'later'], 'aurora rain snow'],
  ['a video that comes back is still there', ['rain', 'rain up', 'later', 'aurora', 'rain', 'later'], 'rain'],
  ['a video that was never seen leaves nothing', ['rain', 'rain up', 'later', 'snow', 'rain'], 'rain'],
])('%s', (_, names, drawn) => {
  expect(drawnAfter(...names)).toBe(drawn)
})
