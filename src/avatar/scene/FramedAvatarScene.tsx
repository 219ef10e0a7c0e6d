import { mergeClassNames } from '@/ui/mergeClassNames'
import { AvatarScene, type AvatarSceneProps } from './AvatarScene'
import { lazyArt } from './lazyArt'
import type { RoomSceneProps } from './RoomScene'
import { roomPalette } from './roomPalette'

const RoomScene = lazyArt<RoomSceneProps>(() => import('./RoomScene').then(file => ({ default: file.RoomScene })))

type FramedAvatarSceneProps = Omit<AvatarSceneProps, 'portrait'> & { framing?: 'desk' | 'portrait' | 'room' }

/** A student's look as screens show it: at the desk, head and shoulders, or the whole room without the student. */
export function FramedAvatarScene({ framing = 'desk', ...scene }: FramedAvatarSceneProps) {
  if (framing !== 'room') return <AvatarScene {...scene} portrait={framing === 'portrait'} />

  const { config, widgets, trying, celebrate, interactive, animated, crop, className } = scene
  const { wall } = roomPalette(config)
  const [, , width, height] = crop ?? [0, 0, 360, 160]
  return (
    <span
      className={mergeClassNames('relative block w-full overflow-hidden', className)}
      style={{ aspectRatio: `${width} / ${height}`, background: `linear-gradient(${wall[0]}, ${wall[1]})` }}
      aria-hidden
    >
      <RoomScene
        {...{ config, widgets, trying, celebrate, interactive, animated, crop }}
        className="absolute inset-0"
      />
    </span>
  )
}
