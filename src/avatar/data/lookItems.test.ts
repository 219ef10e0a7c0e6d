import { expect, test } from 'vitest'
import { type AvatarConfig, defaultAvatar } from './avatar'
import { avatarItems, itemName, itemPrice, missingItems, revertItem, revertUnowned } from './lookItems'

const look = (changes: Partial<AvatarConfig>): AvatarConfig => ({ ...defaultAvatar, ...changes })

test.each<[string, Partial<AvatarConfig>, string[]]>([
  ['the default look is free', {}, []],
  [
    'special colours are one item, in the place of the first',
    { hair: 'curls', hairColor: 3, wear: 'striped', outfitColor: 0, bookColor: 4 },
    ['hair-curls', 'colors', 'outfit-striped'],
  ],
  ['a colour counts though nothing shows it', { potColor: 2 }, ['colors']],
  ['a view counts only behind a window', { background: 'ocean' }, []],
  ['every view is an item', { window: true }, ['view-night']],
  [
    'widgets follow in the order in which they were placed',
    { mug: true, widgets: { rug: 'cat', clock: 'clock' } },
    ['mug', 'cat', 'clock'],
  ],
])('%s', (_, changes, items) => {
  expect(avatarItems(look(changes))).toEqual(items)
  expect(missingItems(look(changes), new Set(items))).toEqual([])
})

test('one item set back takes every choice that needs it along, and no other', () => {
  const colorful = look({ hairColor: 4, outfitColor: 6, potColor: 2, mugColor: 3, hair: 'bun' })
  expect(revertItem(colorful, defaultAvatar, 'colors')).toEqual(look({ outfitColor: 6, hair: 'bun' }))

  const saved = look({ wear: 'tee', widgets: { wall: 'poster' } })
  const draft = look({ wear: 'vest', outfit: 'shirt', widgets: { wall: 'torch', rug: 'cat' } })
  expect(revertItem(draft, saved, 'outfit-vest')).toEqual({ ...draft, wear: 'tee', outfit: 'sweater' })
  expect(revertItem(draft, saved, 'torch').widgets).toEqual({ rug: 'cat' })
})

test('what the student does not own goes back to the saved look', () => {
  const saved = look({ window: true, background: 'dawn' })
  const draft = look({ window: true, background: 'ocean', glasses: 'round', lamp: true })
  expect(revertUnowned(draft, saved, new Set(['view-dawn', 'lamp']))).toEqual({ ...saved, lamp: true })
})

test('names and prices come from the looks, the frame and the widgets', () => {
  expect([itemName('frame-flame'), itemPrice('frame-flame')]).toEqual(['قاب شعله', 0])
  expect([itemName('mug'), itemPrice('mug'), itemPrice('cat')]).toEqual(['ماگ داغ', 80, 3500])
})
