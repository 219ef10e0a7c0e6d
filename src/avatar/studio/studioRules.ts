import { mergeFields } from '@/study/data/records/mergeFields'
import type { AvatarConfig } from '../data/avatar'
import { itemsBySlot, type LookItemId } from '../data/lookItems'
import { placedWidgets } from '../data/roomWidgets'

export type StudioView = 'desk' | 'room'
export type StudioTab = 'me' | 'room' | 'widgets'
export type LookPatch = Partial<AvatarConfig>

/** Where a change of the field is seen best. Most of the room's parts are seen in both views. */
const viewOfField: { [Field in keyof AvatarConfig]?: StudioView } = {
  skin: 'desk',
  hair: 'desk',
  hairColor: 'desk',
  outfit: 'desk',
  wear: 'desk',
  outfitColor: 'desk',
  glasses: 'desk',
  headphones: 'desk',
  desk: 'desk',
  book: 'desk',
  shelf: 'room',
}

/** The view to which the preview turns for a change; undefined where it stays as it is. */
export function viewForPatch(patch: LookPatch) {
  const views = new Set(Object.keys(patch).map(field => viewOfField[field as keyof AvatarConfig]))
  return views.size === 1 ? [...views][0] : undefined
}

export function hasFields(look: AvatarConfig, patch: LookPatch) {
  return (Object.keys(patch) as (keyof AvatarConfig)[]).every(field => look[field] === patch[field])
}

/** What a tap on a choice changes. A second tap on it brings back the saved choice. */
export function togglePatch(look: AvatarConfig, saved: AvatarConfig, patch: LookPatch): LookPatch {
  if (!hasFields(look, patch)) return patch
  return Object.fromEntries(Object.keys(patch).map(field => [field, saved[field as keyof AvatarConfig]]))
}

/**
 * A look that was made from `base`, after another window or device has saved its own. What the student has changed here
 * stays, and everything else is as it was saved there.
 */
export function rebaseLook(look: AvatarConfig, base: AvatarConfig, saved: AvatarConfig): AvatarConfig {
  return saved === base ? look : (mergeFields(base, look, saved, true) as AvatarConfig)
}

const sortKeys = (_: string, value: unknown) =>
  value && typeof value === 'object' && !Array.isArray(value)
    ? Object.fromEntries(Object.entries(value).sort(([one], [other]) => (one < other ? -1 : 1)))
    : value

/** The same text for two looks that differ only in the order of their keys. */
export const stableJson = (value: unknown) => JSON.stringify(value, sortKeys)

const slotsOfMe: readonly string[] = ['hair', 'hairColor', 'glasses', 'outfit', 'outfitColor', 'headphones', 'frame']

/** How many things on each tab the student is trying on without owning them. */
export function countTried(look: AvatarConfig, owned: ReadonlySet<string>): Record<StudioTab, number> {
  const missing = Object.entries(itemsBySlot(look)).filter(([, item]) => item && !owned.has(item))
  const count = (isMe: boolean) =>
    new Set<LookItemId | null>(missing.filter(([slot]) => slotsOfMe.includes(slot) === isMe).map(([, item]) => item))
      .size
  return {
    me: count(true),
    room: count(false),
    widgets: placedWidgets(look.widgets).filter(id => !owned.has(id)).length,
  }
}
