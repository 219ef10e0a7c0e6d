// The small things a student can put into the avatar's room, and the map of what stands where.

export const widgetSlots = [
  'ceiling',
  'wall',
  'clock',
  'sill-left',
  'sill-right',
  'shelf',
  'rug',
  'floor',
  'corner',
] as const
export type WidgetSlot = (typeof widgetSlots)[number]

export const widgetIds = [
  'cat',
  'dino',
  'hamster',
  'owl',
  'fish',
  'lights',
  'lava',
  'fireflies',
  'gramophone',
  'clock',
  'poster',
  'lantern',
  'torch',
] as const
export type WidgetId = (typeof widgetIds)[number]

export const widgetCategories = ['pets', 'glow', 'wall'] as const
type WidgetCategory = (typeof widgetCategories)[number]

export const widgetCategoryLabels: Record<WidgetCategory, string> = {
  pets: 'حیوون‌ها',
  glow: 'نور و حال',
  wall: 'دیوار',
}

export interface RoomWidget {
  id: WidgetId
  name: string
  blurb: string
  category: WidgetCategory
  /** The one place where this widget stands; some places are shared. */
  slot: WidgetSlot
  /** In afarin; 0 is not sold for afarin. */
  price: number
  fresh?: boolean
}

export const roomWidgets: readonly RoomWidget[] = [
  {
    id: 'cat',
    name: 'پیشولک',
    blurb: 'رو کوسنش چرت می‌زنه؛ بزنیش بیدار می‌شه',
    category: 'pets',
    slot: 'rug',
    price: 3500,
  },
  {
    id: 'dino',
    name: 'دینو کوچولو',
    blurb: 'دایناسورِ خنگولی که یه‌جا بند نمی‌شه',
    category: 'pets',
    slot: 'rug',
    price: 4500,
    fresh: true,
  },
  {
    id: 'hamster',
    name: 'همستر ورزشکار',
    blurb: 'یه‌ریز تو چرخش می‌دوه',
    category: 'pets',
    slot: 'floor',
    price: 3000,
    fresh: true,
  },
  {
    id: 'owl',
    name: 'جغد شب‌بیدار',
    blurb: 'لبهٔ پنجره کشیک می‌ده',
    category: 'pets',
    slot: 'sill-left',
    price: 1800,
  },
  {
    id: 'fish',
    name: 'ماهی قرمز',
    blurb: 'تو تُنگش دور می‌زنه و حباب می‌ده',
    category: 'pets',
    slot: 'shelf',
    price: 1200,
  },
  {
    id: 'lights',
    name: 'ریسهٔ چراغ',
    blurb: 'چراغ‌های رنگی که موج‌موج روشن می‌شن',
    category: 'glow',
    slot: 'ceiling',
    price: 800,
  },
  {
    id: 'lava',
    name: 'چراغ گدازه',
    blurb: 'حباب‌هاش آروم بالا پایین می‌رن',
    category: 'glow',
    slot: 'corner',
    price: 1000,
  },
  {
    id: 'fireflies',
    name: 'شیشهٔ کرم شب‌تاب',
    blurb: 'یه شیشه نور که زنده‌ست',
    category: 'glow',
    slot: 'sill-right',
    price: 1400,
  },
  {
    id: 'gramophone',
    name: 'گرامافون',
    blurb: 'صفحه می‌چرخه و نُت‌ها بیرون می‌ریزن',
    category: 'glow',
    slot: 'shelf',
    price: 2500,
    fresh: true,
  },
  {
    id: 'clock',
    name: 'ساعت دیواری',
    blurb: 'همین الانِ واقعی رو نشون می‌ده',
    category: 'wall',
    slot: 'clock',
    price: 150,
  },
  {
    id: 'poster',
    name: 'پوستر موشک',
    blurb: 'موشکی که آمادهٔ پرتابه',
    category: 'wall',
    slot: 'wall',
    price: 250,
  },
  {
    id: 'lantern',
    name: 'فانوس',
    blurb: 'شعله‌ش آروم می‌رقصه و طاقچه رو گرم می‌کنه',
    category: 'glow',
    slot: 'sill-right',
    price: 0,
  },
  {
    id: 'torch',
    name: 'مشعل دیواری',
    blurb: 'شعله‌ای که دیوار اتاقت رو روشن می‌کنه',
    category: 'wall',
    slot: 'wall',
    price: 0,
  },
]

export const roomWidgetById = Object.fromEntries(roomWidgets.map(widget => [widget.id, widget])) as Record<
  WidgetId,
  RoomWidget
>

export type WidgetPlacement = Partial<Record<WidgetSlot, WidgetId>>

export function placedWidgets(placement: WidgetPlacement): WidgetId[] {
  return Object.values(placement).filter(Boolean)
}

export function isWidgetPlaced(placement: WidgetPlacement, id: WidgetId) {
  return placement[roomWidgetById[id].slot] === id
}

export function placeWidget(placement: WidgetPlacement, id: WidgetId): WidgetPlacement {
  return { ...placement, [roomWidgetById[id].slot]: id }
}

/** Answers the same map when the widget is not placed. */
export function removeWidget(placement: WidgetPlacement, id: WidgetId): WidgetPlacement {
  if (!isWidgetPlaced(placement, id)) return placement
  const { [roomWidgetById[id].slot]: _removed, ...rest } = placement
  return rest
}

export function widgetsUseSlots(ids: readonly WidgetId[], slots: readonly WidgetSlot[]) {
  return ids.some(id => slots.includes(roomWidgetById[id].slot))
}
