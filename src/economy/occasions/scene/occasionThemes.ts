import type { ComponentType } from 'react'
import { GiftBoxHero } from './GiftBoxHero'
import { GiftSparkles } from './GiftSparkles'
import { PumpkinHero } from './PumpkinHero'

export interface OccasionTheme {
  key: string
  /** The gradients behind the page's scene and the cards. */
  sky: string
  /** The addresses of pictures that are drawn over the sky. */
  backdrop?: { card: string; page: string }
  /** Red, green and blue with spaces between them, so that an alpha can be added. */
  glow: string
  ink: string
  mut: string
  /** The background of a card's countdown chip, and the colour of the disc behind its icon. */
  chip: string
  chipInk: string
  /** The background of a card's action, and the colour of its text. */
  pill: string
  pillInk: string
  /** Where the chest opens, as a fraction of the scene. A chest without it has no beam. */
  opening?: number
  /** Where the chest stands, as a fraction of the scene's height. */
  ground?: number
  Hero: ComponentType<{ open: boolean; size: number }>
  Decor?: ComponentType<{ dense?: boolean }>
}

const gift: OccasionTheme = {
  key: 'gift',
  sky: 'radial-gradient(90% 60% at 50% 100%, rgb(184 240 60 / 16%), transparent 70%), linear-gradient(#0B0F14, #16202B)',
  glow: '184 240 60',
  ink: '#F4F7EE',
  mut: 'rgb(244 247 238 / 72%)',
  chip: 'rgb(255 138 61 / 18%)',
  chipInk: '#FF8A3D',
  pill: '#B8F03C',
  pillInk: '#10151C',
  opening: 0.47,
  ground: 0.9,
  Hero: GiftBoxHero,
  Decor: GiftSparkles,
}

const halloween: OccasionTheme = {
  key: 'halloween',
  sky: 'linear-gradient(#2A1A4A, #171230 55%, #0E1118)',
  backdrop: { card: '/occasions/halloween/night-wide.webp', page: '/occasions/halloween/night-tall.webp' },
  glow: '184 240 60',
  ink: '#FFF4E6',
  mut: 'rgb(255 244 230 / 72%)',
  chip: 'rgb(255 138 61 / 18%)',
  chipInk: '#FFB57A',
  pill: '#FF8A3D',
  pillInk: '#2A0E00',
  Hero: PumpkinHero,
}

/** The server may name a theme that this version doesn't have. It is drawn as a plain gift. */
export const occasionTheme = (key?: string | null) => [gift, halloween].find(theme => theme.key === key) ?? gift

export function occasionBackground({ sky, backdrop }: OccasionTheme, use: 'card' | 'page') {
  if (!backdrop) return sky
  return `url(${backdrop[use]}) 50% ${use === 'card' ? 62 : 100}% / cover no-repeat, ${sky}`
}
