import { AvatarScene, type AvatarSceneProps } from './AvatarScene'

type FramedAvatarSceneProps = Omit<AvatarSceneProps, 'portrait'> & { framing?: 'desk' | 'portrait' }

/** A student's look as screens show it: at the desk, or head and shoulders. */
export function FramedAvatarScene({ framing = 'desk', ...scene }: FramedAvatarSceneProps) {
  return <AvatarScene {...scene} portrait={framing === 'portrait'} />
}
