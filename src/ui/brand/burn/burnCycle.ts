import { body, core, dot, star } from './flameOutlines'

/** One turn of the burning mark: the flame burns, sinks to a drop, bursts into the spark and flares up again. */
export const cycleSeconds = 5.2
/** One turn of the flame alone. */
export const flickerSeconds = 2.94

export const linear = '0 0 1 1'
const sway = '.45 0 .55 1'

/** `at` is a share of the loop. `easing` is the cubic Bézier curve that leads to the next key. */
interface OutlineKey {
  at: number
  body: string
  core: string
  easing?: string
}

export const cycleKeys: OutlineKey[] = [
  { at: 0, body: body.a, core: core.a, easing: sway },
  { at: 0.047, body: body.b, core: core.b, easing: sway },
  { at: 0.123, body: body.c, core: core.c, easing: sway },
  { at: 0.168, body: body.d, core: core.a, easing: sway },
  { at: 0.241, body: body.e, core: core.b, easing: sway },
  { at: 0.309, body: body.f, core: core.c, easing: sway },
  { at: 0.371, body: body.b, core: core.b, easing: sway },
  { at: 0.438, body: body.e, core: core.a, easing: sway },
  { at: 0.512, body: body.c, core: core.b, easing: sway },
  { at: 0.565, body: body.a, core: core.c, easing: '.4 0 .4 1' },
  { at: 0.62, body: body.small, core: core.small, easing: '.4 0 .3 1' },
  { at: 0.668, body: body.smaller, core: core.small, easing: linear },
  { at: 0.7, body: body.smaller, core: core.small, easing: '.6 0 .8 .4' },
  { at: 0.73, body: body.lifted, core: core.lifted, easing: '.8 0 .2 1' },
  { at: 0.762, body: body.drop, core: core.drop, easing: '.2 .8 .3 1' },
  { at: 0.786, body: body.stretched, core: core.stretched, easing: '.15 .9 .25 1' },
  { at: 0.812, body: star(1.25), core: dot(7), easing: '.35 0 .5 1' },
  { at: 0.845, body: star(0.935), core: dot(5), easing: '.3 0 .2 1' },
  { at: 0.872, body: star(1), core: dot(5.5), easing: linear },
  { at: 0.955, body: star(1), core: dot(5.5), easing: '.6 0 .4 1' },
  { at: 1, body: body.a, core: core.a },
]

const burningUntil = 0.565

/** The burning part of the cycle as a loop of its own. It ends on its first key, so that the core doesn't jump. */
export const flickerKeys: OutlineKey[] = [
  ...cycleKeys
    .filter(key => key.at < burningUntil)
    .map(key => ({ ...key, at: Number((key.at / burningUntil).toFixed(3)) })),
  { at: 1, body: body.a, core: core.a },
]
