import type { ComponentType } from 'react'
import type { HomeScreenProps } from './homeProps'

interface HomeCards {
  Room: ComponentType<HomeScreenProps>
  KnowMe: ComponentType<HomeScreenProps>
}

/**
 * Other areas register their home screen cards here, each as a `lateComponent`. A card without an entry is not shown.
 * The home screen's own cards need no entry: they appear once the screens that they open are listed in mounts.tsx.
 */
export const homeCards: Partial<HomeCards> = {}
