import type { AvatarConfig } from '../data/avatar'

export type RoomPalette = {
  /** Top and bottom. */
  wall: readonly [string, string]
  /** The dots of the wallpaper. */
  pattern: string
  patternOpacity: number
  /** Light on the wall and on the floor. */
  glow: string
  frame: string
  sill: string
  curtain: string
  curtainFold: string
  rod: string
  baseboard: string
  floor: string
  floorLine: string
  rug: string
  rugLine: string
  /** Top and bottom; none where the window shows no sky. */
  sky?: readonly [string, string]
  /** A bright room. */
  light: boolean
}

const plainWall: RoomPalette = {
  wall: ['#F3E7D6', '#E6D3BC'],
  pattern: '#B08D69',
  patternOpacity: 0.09,
  glow: '#FFF0D2',
  frame: '#FFF8EE',
  sill: '#FFFFFF',
  curtain: '#E9B48F',
  curtainFold: '#D79C76',
  rod: '#C9A27A',
  baseboard: '#D5BC9C',
  floor: '#C49A6E',
  floorLine: '#AE845A',
  rug: '#E2A07C',
  rugLine: '#FBE1CB',
  light: true,
}

const viewPalettes: Record<AvatarConfig['background'], RoomPalette> = {
  night: {
    wall: ['#35386E', '#222450'],
    pattern: '#FFFFFF',
    patternOpacity: 0.05,
    glow: '#A9B4FF',
    frame: '#474C8A',
    sill: '#5C62A4',
    curtain: '#6D5FBB',
    curtainFold: '#5A4DA6',
    rod: '#9197CC',
    baseboard: '#1C1E45',
    floor: '#1A1B3D',
    floorLine: '#2B2D5E',
    rug: '#5B4CA8',
    rugLine: '#958AE0',
    sky: ['#0A0C2B', '#2B2F74'],
    light: false,
  },
  dawn: {
    wall: ['#F8E3D8', '#EFCABF'],
    pattern: '#B7847A',
    patternOpacity: 0.09,
    glow: '#FFE3B0',
    frame: '#FFF7F1',
    sill: '#FFFFFF',
    curtain: '#F59BA8',
    curtainFold: '#E1808F',
    rod: '#C99684',
    baseboard: '#E2B6AA',
    floor: '#D8AE9F',
    floorLine: '#C39383',
    rug: '#8FC4B7',
    rugLine: '#E0F4EE',
    sky: ['#FFB396', '#FFF1D4'],
    light: true,
  },
  forest: {
    wall: ['#35625A', '#264A42'],
    pattern: '#FFFFFF',
    patternOpacity: 0.045,
    glow: '#E6F7C8',
    frame: '#4C7C6E',
    sill: '#6B9B8B',
    curtain: '#E8C77A',
    curtainFold: '#CFAC60',
    rod: '#A9C6BA',
    baseboard: '#1D3A33',
    floor: '#1B342E',
    floorLine: '#2B4B43',
    rug: '#C98A4B',
    rugLine: '#F2C992',
    sky: ['#BDE5CE', '#F2FBE5'],
    light: false,
  },
  ocean: {
    wall: ['#2B5D79', '#1E445B'],
    pattern: '#FFFFFF',
    patternOpacity: 0.05,
    glow: '#D9F6FF',
    frame: '#3F7998',
    sill: '#5F99B5',
    curtain: '#F4E3C1',
    curtainFold: '#DFC89E',
    rod: '#9DC8DB',
    baseboard: '#163446',
    floor: '#16303F',
    floorLine: '#24475A',
    rug: '#E07A5F',
    rugLine: '#F8C6AC',
    sky: ['#80C9E1', '#E8F8F5'],
    light: false,
  },
  library: {
    wall: ['#5C4F66', '#43384C'],
    pattern: '#FFFFFF',
    patternOpacity: 0.045,
    glow: '#FFD9A0',
    frame: '#6E4F3A',
    sill: '#8A6446',
    curtain: '#9B3D52',
    curtainFold: '#842F44',
    rod: '#C9A27A',
    baseboard: '#2E2535',
    floor: '#2B2331',
    floorLine: '#3C3245',
    rug: '#3F6A5C',
    rugLine: '#82B6A1',
    light: false,
  },
}

/** A room takes its colours from the view of its window; without a window it is warm and bright. */
export function roomPalette({ window, background }: Pick<AvatarConfig, 'window' | 'background'>) {
  return window ? viewPalettes[background] : plainWall
}
