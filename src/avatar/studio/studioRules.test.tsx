import { expect, test } from 'vitest'
import { ApiError } from '@/core/api/apiError'
import { type AvatarConfig, defaultAvatar } from '../data/avatar'
import { shopPrices } from '../data/itemPrices'
import { saveErrorText } from './saveError'
import {
  countTried,
  type LookPatch,
  rebaseLook,
  type StudioView,
  stableJson,
  togglePatch,
  viewForPatch,
} from './studioRules'

const look = (changes: Partial<AvatarConfig>): AvatarConfig => ({ ...defaultAvatar, ...changes })

test.each<[LookPatch, StudioView | undefined]>([
  [{ outfit: 'shirt', wear: 'vest' }, 'desk'],
  [{ shelf: true }, 'room'],
  [{ window: true, background: 'ocean' }, undefined],
  [{ gender: 'girl', hair: 'long' }, undefined],
])('%o is seen best in view %s', (patch, view) => {
  expect(viewForPatch(patch)).toBe(view)
})

test('a second tap on a choice brings back the saved one, and a third the choice', () => {
  const saved = look({ outfit: 'shirt', wear: 'vest' })
  const hoodie = { outfit: 'hoodie', wear: null } as const
  const tried = { ...saved, ...togglePatch(saved, saved, hoodie) }
  expect(tried).toEqual({ ...saved, ...hoodie })
  const back = { ...tried, ...togglePatch(tried, saved, hoodie) }
  expect(back).toEqual(saved)
  expect(togglePatch(back, saved, hoodie)).toEqual(hoodie)
})

test('what another device has saved meanwhile stays, except where the student has chosen here', () => {
  const base = look({ widgets: { rug: 'cat', clock: 'clock', wall: 'poster' } })
  const tried: AvatarConfig = {
    ...base,
    hair: 'curls',
    window: true,
    widgets: { rug: 'dino', wall: 'poster', floor: 'hamster' },
  }
  const saved: AvatarConfig = {
    ...base,
    glasses: 'round',
    hair: 'spiky',
    background: 'ocean',
    widgets: { clock: 'clock', wall: 'torch', corner: 'lava' },
  }
  expect(rebaseLook(tried, base, saved)).toEqual({
    ...base,
    glasses: 'round',
    hair: 'curls',
    window: true,
    widgets: { rug: 'dino', wall: 'torch', floor: 'hamster', corner: 'lava' },
  })
})

test('looks that differ in the order of their keys alone are the same', () => {
  const placed = look({ widgets: { rug: 'cat', clock: 'clock' } })
  expect(stableJson(look({ widgets: { clock: 'clock', rug: 'cat' } }))).toBe(stableJson(placed))
  expect(stableJson(look({ widgets: { rug: 'dino', clock: 'clock' } }))).not.toBe(stableJson(placed))
})

test('each tab counts what is tried on in it, and the special colours once for each', () => {
  const tried = look({ hairColor: 3, outfitColor: 0, bookColor: 2, potColor: 3, mug: true, widgets: { rug: 'cat' } })
  expect(countTried(tried, new Set())).toEqual({ me: 1, room: 2, widgets: 1 })
  expect(countTried(tried, new Set(['colors', 'cat']))).toEqual({ me: 0, room: 1, widgets: 0 })
})

test('the shop names the price, except for what can only be given', () => {
  const item = (id: string, price: number) => ({ id, price, kind: 'look', owned: false })
  const priceOf = shopPrices([item('mug', 95), item('lamp', 0), item('torch', 400)])
  expect([priceOf('mug'), priceOf('lamp'), priceOf('cat'), priceOf('torch')]).toEqual([95, 350, 3500, 0])
})

test.each([
  [new ApiError(409, { error: { code: 'AFARIN_INSUFFICIENT' } }, 'no'), 'آفرینت برای این خرید کمه.'],
  [new ApiError(0, null, 'no'), 'الان نشد؛ یه کم دیگه دوباره امتحان کن.'],
  [new TypeError('Failed to fetch'), 'برای خرید باید آنلاین باشی.'],
  [new Error('ذخیره روی این دستگاه ممکن نشد.'), 'ذخیره روی این دستگاه ممکن نشد.'],
  [new ApiError(422, null, 'no'), 'خرید انجام نشد؛ دوباره امتحان کن.'],
])('%s reads "%s"', (error, text) => {
  expect(saveErrorText(error)).toBe(text)
})
