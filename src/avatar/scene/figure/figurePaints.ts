/*
 * Turns the indices and garment of a look into the colours that the figure's parts share. Base
 * colours come from lookup tables, and their lighter and darker variants are computed from them.
 */
import {
  type AvatarConfig,
  avatarGarment,
  avatarHairColors,
  avatarPaletteColors,
  avatarSkinColors,
} from '../../data/avatar'
import { shadeHex, tintHex } from '../artColors'

export const cream = '#F4F1EA'
/** The shirt under the vest. */
export const shirtWhite = '#F2F3F8'

/** Every colour of the figure that follows from its look. */
export function figurePaints(look: AvatarConfig) {
  const garment = avatarGarment(look)
  // An index outside the table falls back to a fixed entry, here and in the lookups below.
  const skin = avatarSkinColors[look.skin] ?? avatarSkinColors[1]
  const hair = avatarHairColors[look.hairColor] ?? avatarHairColors[0]
  const outfit: string = avatarPaletteColors[look.outfitColor] ?? avatarPaletteColors[0]
  const outfitDeep = shadeHex(outfit, 0.36)
  // Three places further on, wrapping at 8: outfit 6 gets colour 1. The `!` is a promise to the
  // type check that the palette has those eight entries.
  const tie = avatarPaletteColors[(look.outfitColor + 3) % 8]!
  const trims: Partial<Record<typeof garment, { color: string; opacity: number }>> = {
    jacket: { color: tie, opacity: 1 },
    vest: { color: '#B9BDCB', opacity: 0.6 },
  }
  return {
    skin,
    skinShade: shadeHex(skin, 0.12),
    skinDeep: shadeHex(skin, 0.28),
    hair,
    hairHi: tintHex(hair, 0.3),
    hairShade: shadeHex(hair, 0.22),
    outfit,
    outfitShade: shadeHex(outfit, 0.2),
    outfitDeep,
    accent: avatarPaletteColors[look.mugColor] ?? avatarPaletteColors[3],
    tie,
    sleeve: garment === 'vest' ? shirtWhite : outfit,
    trim: trims[garment] ?? { color: outfitDeep, opacity: 0.25 },
    short: garment === 'tee',
  }
}

export type FigurePaints = ReturnType<typeof figurePaints>

/** For the arm that is away from the light. */
export function inShade(paints: FigurePaints): FigurePaints {
  // Returns a copy, so the paints of the other arm stay as they are.
  return { ...paints, sleeve: shadeHex(paints.sleeve, 0.08), outfit: shadeHex(paints.outfit, 0.08) }
}
