/** The colour triple of each kind of pill. */
export const pillToneRgb = { brand: '184 240 60', gold: 'var(--vm-gold-rgb)' }
export type PillTone = keyof typeof pillToneRgb

/** Length by which a pill's tag tucks under its end, in px. */
export const pillIconInset = 26

/** The tag's padding in px: where its text begins a little beyond the pill's end, and at its free end. */
export const tagPadding = { pill: pillIconInset + 8, free: 12 }
