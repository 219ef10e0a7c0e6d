import { z } from 'zod'
import { isRecord } from '@/core/api/readBody'
import { type WidgetId, type WidgetPlacement, type WidgetSlot, widgetIds, widgetSlots } from './roomWidgets'

// The look of a student's figure and of the room around it. Colours are stored as places in the tables below.

export const avatarPaletteColors = [
  '#A78BFA',
  '#60A5FA',
  '#34D399',
  '#FBBF24',
  '#F472B6',
  '#FB923C',
  '#E2E8F0',
  '#64748B',
] as const
export const avatarPaletteNames = ['یاسی', 'آبی', 'سبز', 'طلایی', 'صورتی', 'نارنجی', 'سفید', 'دودی'] as const

export const avatarSkinColors = ['#F8DCC5', '#EFC4A2', '#DAA57D', '#BF875F', '#966447', '#654735'] as const
export const avatarSkinNames = ['روشن', 'گندمی روشن', 'گندمی', 'سبزه', 'قهوه‌ای', 'تیره'] as const

export const avatarHairColors = ['#292635', '#634332', '#A66A3E', '#D9B778', '#8959A8', '#D1D5DB'] as const
export const avatarHairNames = ['مشکی', 'قهوه‌ای', 'مسی', 'طلایی', 'بنفش', 'نقره‌ای'] as const

/** A light and a dark tone for each desk. */
export const avatarDeskColors = {
  wood: ['#C89973', '#A46E4C'],
  walnut: ['#745343', '#493A34'],
  white: ['#ECEAF1', '#B9B7C6'],
  lavender: ['#B6A4D8', '#7C69A6'],
} as const

export const avatarHairs = ['short', 'side', 'curls', 'spiky', 'long', 'bob', 'ponytail', 'bun'] as const
export type AvatarHair = (typeof avatarHairs)[number]

export const avatarOutfits = ['hoodie', 'sweater', 'shirt'] as const
type AvatarOutfit = (typeof avatarOutfits)[number]

export const avatarWears = ['tee', 'striped', 'turtleneck', 'cardigan', 'vest', 'jacket'] as const
export type AvatarWear = (typeof avatarWears)[number]

/** The outfit that goes along with each wear. */
export const wearBaseOutfit: Record<AvatarWear, AvatarOutfit> = {
  tee: 'sweater',
  striped: 'sweater',
  turtleneck: 'sweater',
  cardigan: 'sweater',
  vest: 'shirt',
  jacket: 'hoodie',
}

export type AvatarGender = 'boy' | 'girl'

const toneIndex = z.int().min(0).max(5)
const paletteIndex = z.int().min(0).max(7)

const widgetPlacement = z
  .record(z.string(), z.unknown())
  .catch({})
  .transform(placement => {
    const known = Object.entries(placement).filter(
      ([slot, id]) => widgetSlots.includes(slot as WidgetSlot) && widgetIds.includes(id as WidgetId),
    )
    return Object.fromEntries(known) as WidgetPlacement
  })

const look = z.object({
  version: z.literal(1).default(1),
  skin: toneIndex.default(1),
  hair: z.enum(avatarHairs).default('short').catch('short'),
  gender: z.enum(['boy', 'girl']).nullable().default(null).catch(null),
  hairColor: toneIndex.default(0),
  outfit: z.enum(avatarOutfits).default('sweater'),
  wear: z.enum(avatarWears).nullable().default(null).catch(null),
  outfitColor: paletteIndex.default(1),
  glasses: z.enum(['none', 'round', 'square']).default('none'),
  headphones: z.boolean().default(false),
  window: z.boolean().default(false),
  background: z.enum(['night', 'dawn', 'forest', 'ocean', 'library']).default('night'),
  desk: z.enum(['wood', 'walnut', 'white', 'lavender']).default('wood'),
  plant: z.enum(['monstera', 'cactus', 'flowers', 'none']).default('none'),
  potColor: paletteIndex.default(1),
  bookColor: paletteIndex.default(1),
  book: z.enum(['open', 'stack', 'notebook']).default('open'),
  mug: z.boolean().default(false),
  mugColor: paletteIndex.default(1),
  lamp: z.boolean().default(false),
  shelf: z.boolean().default(false),
  frame: z.enum(['none', 'flame']).default('none').catch('none'),
  motion: z.enum(['lively', 'calm', 'off']).default('lively'),
  widgets: widgetPlacement.default({}),
})

export type AvatarConfig = z.infer<typeof look>

// Looks saved before window, mug and shelf could be taken away have all three.
function withOldRoomParts(value: unknown) {
  return isRecord(value) && Object.keys(value).length > 0 ? { window: true, mug: true, shelf: true, ...value } : value
}

/** Refuses a look with a value it does not know: use it before saving one. */
export const avatarSchema = z.preprocess(withOldRoomParts, look)

export const defaultAvatar: AvatarConfig = look.parse({})

/** For records that carry a look: one that a newer version of the app saved must not cost the rest of the record. */
export const avatarFieldSchema = avatarSchema.default(defaultAvatar).catch(defaultAvatar)

export function avatarForGender(gender: AvatarGender): AvatarConfig {
  return { ...defaultAvatar, gender, hair: gender === 'girl' ? 'long' : 'short' }
}

const girlsHairs: readonly AvatarHair[] = ['long', 'bob', 'ponytail', 'bun']

export function avatarGender({ gender, hair }: AvatarConfig): AvatarGender {
  return gender ?? (girlsHairs.includes(hair) ? 'girl' : 'boy')
}

export function avatarGarment({ wear, outfit }: AvatarConfig): AvatarWear | AvatarOutfit {
  return wear ?? outfit
}
