import { expect, test } from 'vitest'
import { z } from 'zod'
import { avatarFieldSchema, avatarSchema, defaultAvatar } from './avatar'
import { placeWidget, removeWidget } from './roomWidgets'

test('an empty look is the default one, any other gets the old room parts it does not mention', () => {
  expect(avatarSchema.parse({})).toEqual(defaultAvatar)
  expect(avatarSchema.parse({ skin: 2 })).toEqual({ ...defaultAvatar, skin: 2, window: true, mug: true, shelf: true })
  expect(avatarSchema.parse({ window: false })).toMatchObject({ window: false, mug: true, shelf: true })
})

test('unknown styles fall back and unknown widgets are left out', () => {
  const widgets = { rug: 'cat', roof: 'cat', floor: 'dragon', shelf: 5 }
  expect(avatarSchema.parse({ hair: 'mohawk', gender: 'x', wear: 4, frame: 'ice', widgets })).toMatchObject({
    hair: 'short',
    gender: null,
    wear: null,
    frame: 'none',
    widgets: { rug: 'cat' },
  })
  expect(avatarSchema.parse({ widgets: ['cat'] }).widgets).toEqual({})
})

test('a look that cannot be saved still lets the record around it be read', () => {
  const record = z.object({ name: z.string(), avatar: avatarFieldSchema })
  for (const bad of [{ skin: 6 }, { hairColor: 2.5 }, { outfitColor: '3' }, { glasses: null }, { version: 2 }]) {
    expect(avatarSchema.safeParse(bad).success).toBe(false)
    expect(record.parse({ name: 'سارا', avatar: bad }).avatar).toEqual(defaultAvatar)
  }
  expect(record.parse({ name: 'سارا' }).avatar).toEqual(defaultAvatar)
})

test('a widget replaces the one that shares its place, and only a placed one is removed', () => {
  const placement = placeWidget({ wall: 'poster' }, 'torch')
  expect(placement).toEqual({ wall: 'torch' })
  expect(removeWidget(placement, 'poster')).toBe(placement)
  expect(removeWidget(placement, 'torch')).toEqual({})
})
