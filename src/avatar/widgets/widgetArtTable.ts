/*
 * Ties each widget id to the component that draws it, the size of its drawing and its place in the
 * two framings, the room and the desk. The Record type makes the compiler demand an entry for
 * every WidgetId. The stylesheet is imported here for its effect alone, so whoever loads the table
 * also loads the widgets' styles.
 */
import type { ComponentType } from 'react'
import type { WidgetId } from '../data/roomWidgets'
import { CatArt } from './art/CatArt'
import { ClockArt } from './art/ClockArt'
import { DinoArt } from './art/DinoArt'
import { FirefliesArt } from './art/FirefliesArt'
import { FishArt } from './art/FishArt'
import { GramophoneArt } from './art/GramophoneArt'
import { HamsterArt } from './art/HamsterArt'
import { LanternArt } from './art/LanternArt'
import { LavaArt } from './art/LavaArt'
import { LightsArt } from './art/LightsArt'
import { OwlArt } from './art/OwlArt'
import { PosterArt } from './art/PosterArt'
import { TorchArt } from './art/TorchArt'
import './widgets.css'

/**
 * Both members are plain numbers, so the compiler does not notice when they are swapped.
 */
type Pair = readonly [x: number, y: number]

/**
 * Only the desk has a scale and a layer. At a scale of 0.78 the poster's box of 42 by 56 becomes
 * 32.76 by 43.68.
 */
interface WidgetArtEntry {
  /** Takes no properties, and draws from 0, 0 to the size of its box. */
  Art: ComponentType
  /**
   * Not a hard limit for the paint: the glow of LavaArt runs from x -8 to 26 in a box 18 wide, so
   * clipping to the box would cut it.
   */
  box: readonly [width: number, height: number]
  /** Where the box is in the room, in the room's units. A higher z is nearer. */
  room: { at: Pair; z: number }
  /** The same at the desk, where the art is smaller and stands behind or in front of the desk. */
  desk: { at: Pair; scale: number; layer: 'back' | 'front'; z: number }
}

/**
 * Some widgets share a spot. In the room, poster and torch are both centred on x 65 (44 + 21 and
 * 53 + 12), and fireflies and lantern both end at y 89.2 (65.2 + 24 and 59.2 + 30). When a box
 * changes size, its positions must change too, or the widget no longer rests where it did. The z
 * values and desk layers also decide the order that the widget tests expect.
 */
export const widgetArtTable: Record<WidgetId, WidgetArtEntry> = {
  poster: {
    Art: PosterArt,
    box: [42, 56],
    room: { at: [44, 20], z: 10 },
    desk: { at: [8, 16], scale: 0.78, layer: 'back', z: 10 },
  },
  clock: {
    Art: ClockArt,
    box: [32, 32],
    room: { at: [90, 16], z: 10 },
    desk: { at: [54, 14], scale: 0.75, layer: 'back', z: 10 },
  },
  fish: {
    Art: FishArt,
    box: [34, 30],
    room: { at: [302, 28.6], z: 20 },
    desk: { at: [170, 120.5], scale: 0.8, layer: 'front', z: 20 },
  },
  gramophone: {
    Art: GramophoneArt,
    box: [38, 24],
    room: { at: [300, 34.2], z: 20 },
    desk: { at: [166, 124.6], scale: 0.8, layer: 'front', z: 20 },
  },
  owl: {
    Art: OwlArt,
    box: [26, 30],
    room: { at: [152, 59.6], z: 30 },
    desk: { at: [156, 67.6], scale: 0.75, layer: 'back', z: 30 },
  },
  fireflies: {
    Art: FirefliesArt,
    box: [18, 24],
    room: { at: [206, 65.2], z: 30 },
    desk: { at: [200, 72.2], scale: 0.75, layer: 'back', z: 30 },
  },
  lava: {
    Art: LavaArt,
    box: [18, 44],
    room: { at: [254, 79], z: 40 },
    desk: { at: [0, 156], scale: 0.8, layer: 'front', z: 40 },
  },
  hamster: {
    Art: HamsterArt,
    box: [48, 50],
    room: { at: [160, 98], z: 50 },
    desk: { at: [150, 159], scale: 0.78, layer: 'front', z: 50 },
  },
  cat: {
    Art: CatArt,
    box: [70, 38],
    room: { at: [34, 114], z: 60 },
    desk: { at: [28, 171], scale: 0.76, layer: 'front', z: 60 },
  },
  dino: {
    Art: DinoArt,
    box: [46, 50],
    room: { at: [48, 99], z: 60 },
    desk: { at: [30, 159], scale: 0.78, layer: 'front', z: 60 },
  },
  lights: {
    Art: LightsArt,
    box: [360, 26],
    room: { at: [0, 0], z: 90 },
    desk: { at: [0, 0], scale: 240 / 360, layer: 'front', z: 90 },
  },
  lantern: {
    Art: LanternArt,
    box: [20, 30],
    room: { at: [205, 59.2], z: 30 },
    desk: { at: [199, 67.7], scale: 0.75, layer: 'back', z: 30 },
  },
  torch: {
    Art: TorchArt,
    box: [24, 52],
    room: { at: [53, 22], z: 10 },
    desk: { at: [15, 17.6], scale: 0.78, layer: 'back', z: 10 },
  },
}
