import { type AvatarConfig, avatarGarment } from './avatar'
import { placedWidgets, roomWidgetById, type WidgetId, type WidgetPlacement } from './roomWidgets'

// What a look needs the student to own. Most choices are an item of their own; one item opens all special colours.

/** Sold for afarin. */
export const lookItems = {
  'hair-curls': { name: 'موی فرفری', price: 500 },
  'hair-bun': { name: 'موی گوجه‌ای', price: 500 },
  'hair-side': { name: 'موی فرق‌کج', price: 250 },
  'hair-spiky': { name: 'موی سیخ‌سیخی', price: 350 },
  'hair-bob': { name: 'موی کوتاه دخترونه', price: 250 },
  'hair-ponytail': { name: 'موی دم‌اسبی', price: 350 },
  'outfit-hoodie': { name: 'هودی', price: 500 },
  'outfit-shirt': { name: 'پیراهن', price: 300 },
  'outfit-striped': { name: 'تی‌شرت راه‌راه', price: 150 },
  'outfit-turtleneck': { name: 'یقه‌اسکی', price: 400 },
  'outfit-cardigan': { name: 'ژاکت بافتنی', price: 650 },
  'outfit-vest': { name: 'جلیقه و پیراهن', price: 800 },
  'outfit-jacket': { name: 'سویشرت زیپ‌دار', price: 1000 },
  'glasses-round': { name: 'عینک گرد', price: 120 },
  'glasses-square': { name: 'عینک چهارگوش', price: 300 },
  headphones: { name: 'هدفون', price: 900 },
  colors: { name: 'رنگ‌های ویژه', price: 1500 },
  'view-night': { name: 'پنجرهٔ شب مهتابی', price: 800 },
  'view-dawn': { name: 'پنجرهٔ صبح روشن', price: 600 },
  'view-forest': { name: 'پنجرهٔ جنگل', price: 1000 },
  'view-ocean': { name: 'پنجرهٔ دریا', price: 1200 },
  'view-library': { name: 'قفسهٔ کتابخونه', price: 2500 },
  'desk-walnut': { name: 'چوب گردویی', price: 150 },
  'desk-white': { name: 'چوب سفید', price: 150 },
  'desk-lavender': { name: 'چوب یاسی', price: 300 },
  lamp: { name: 'چراغ مطالعه', price: 350 },
  'plant-monstera': { name: 'برگ‌انجیری', price: 450 },
  'plant-cactus': { name: 'کاکتوس', price: 100 },
  'plant-flowers': { name: 'گلدون گل', price: 250 },
  'book-stack': { name: 'چند کتاب', price: 50 },
  'book-notebook': { name: 'دفتر و مداد', price: 60 },
  mug: { name: 'ماگ داغ', price: 80 },
  shelf: { name: 'قفسهٔ دیواری', price: 550 },
} as const

export type LookItemId = keyof typeof lookItems | 'frame-flame' | WidgetId

/** Has no price in afarin: the shop gives it in other ways. */
const flameFrame = { name: 'قاب شعله', price: 0 }

const itemById: Record<LookItemId, { name: string; price: number }> = {
  ...roomWidgetById,
  ...lookItems,
  'frame-flame': flameFrame,
}

export const itemName = (id: LookItemId) => itemById[id].name
export const itemPrice = (id: LookItemId) => itemById[id].price

/** Black and brown. */
export const freeHairColors: readonly number[] = [0, 1]
/** Blue, white and smoky grey. */
export const freePaletteColors: readonly number[] = [1, 6, 7]

const paletteItem = (color: number) => (freePaletteColors.includes(color) ? null : 'colors')

/** The item that each choice of a look needs, or null where it is free. */
export function itemsBySlot(look: AvatarConfig) {
  const { hair, glasses, desk, plant, book } = look
  const garment = avatarGarment(look)
  return {
    hair: hair === 'short' || hair === 'long' ? null : `hair-${hair}`,
    hairColor: freeHairColors.includes(look.hairColor) ? null : 'colors',
    outfit: garment === 'sweater' || garment === 'tee' ? null : `outfit-${garment}`,
    outfitColor: paletteItem(look.outfitColor),
    glasses: glasses === 'none' ? null : `glasses-${glasses}`,
    headphones: look.headphones ? 'headphones' : null,
    window: look.window ? `view-${look.background}` : null,
    desk: desk === 'wood' ? null : `desk-${desk}`,
    lamp: look.lamp ? 'lamp' : null,
    potColor: paletteItem(look.potColor),
    plant: plant === 'none' ? null : `plant-${plant}`,
    book: book === 'open' ? null : `book-${book}`,
    bookColor: paletteItem(look.bookColor),
    mug: look.mug ? 'mug' : null,
    mugColor: paletteItem(look.mugColor),
    shelf: look.shelf ? 'shelf' : null,
    frame: look.frame === 'none' ? null : 'frame-flame',
  } satisfies Partial<Record<keyof AvatarConfig, LookItemId | null>>
}

/** Every item the look uses, each once. */
export function avatarItems(look: AvatarConfig): LookItemId[] {
  const choices = Object.values(itemsBySlot(look)).filter(item => item !== null)
  return [...new Set([...choices, ...placedWidgets(look.widgets)])]
}

export function missingItems(look: AvatarConfig, owned: ReadonlySet<string>) {
  return avatarItems(look).filter(item => !owned.has(item))
}

/** The look with each choice that needs one of the items set back to what it is in the other look. */
function revert(look: AvatarConfig, fallback: AvatarConfig, mustGo: (item: LookItemId) => boolean): AvatarConfig {
  const items = Object.entries(itemsBySlot(look)) as [keyof AvatarConfig, LookItemId | null][]
  const fields = items.filter(([, item]) => item && mustGo(item)).map(([field]) => field)
  if (fields.includes('outfit')) fields.push('wear')
  if (fields.includes('window')) fields.push('background')
  const widgets = Object.entries(look.widgets).filter(([, id]) => !mustGo(id))
  return {
    ...look,
    ...Object.fromEntries(fields.map(field => [field, fallback[field]])),
    widgets: Object.fromEntries(widgets) as WidgetPlacement,
  }
}

export function revertUnowned(look: AvatarConfig, fallback: AvatarConfig, owned: ReadonlySet<string>) {
  return revert(look, fallback, item => !owned.has(item))
}

export function revertItem(look: AvatarConfig, fallback: AvatarConfig, id: LookItemId) {
  return revert(look, fallback, item => item === id)
}
