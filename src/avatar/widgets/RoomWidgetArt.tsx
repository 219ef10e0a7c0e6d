import { lazyArt } from '../scene/lazyArt'
import type { RoomWidgetTileProps } from './RoomWidgetTile'

/** One room widget on a piece of the wall. The art is fetched when one is first drawn. */
export const RoomWidgetArt = lazyArt<RoomWidgetTileProps>(() =>
  import('./RoomWidgetTile').then(file => ({ default: file.RoomWidgetTile })),
)
