import type { ComponentType } from 'react'
import type { AvatarConfig } from '../../data/avatar'
import { DawnSky } from './sky/DawnSky'
import { ForestSky } from './sky/ForestSky'
import { NightSky } from './sky/NightSky'
import { OceanSky } from './sky/OceanSky'

const views: Partial<Record<AvatarConfig['background'], ComponentType<{ uid: string }>>> = {
  night: NightSky,
  dawn: DawnSky,
  forest: ForestSky,
  ocean: OceanSky,
}

/** What is seen through the window, in a box of 80 by 74. */
export function SkyView({ avatar, uid }: { avatar: AvatarConfig; uid: string }) {
  const View = views[avatar.background]
  return (
    <>
      <rect width="80" height="74" fill={`url(#${uid}-sky)`} />
      {View && <View uid={uid} />}
      <path d="M5 71L33 3" stroke="#fff" strokeWidth="12" strokeOpacity="0.07" />
    </>
  )
}
