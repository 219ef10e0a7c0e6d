import type { ComponentType } from 'react'
import type { HomeScreenProps } from './homeProps'

interface HomeCards {
  Occasion: ComponentType<HomeScreenProps>
  /** The lower half of the plan card, with the sheet in which an exam is picked. */
  Exam: ComponentType<{ onOpen: (programId: string) => void }>
  Room: ComponentType<HomeScreenProps>
  KnowMe: ComponentType<HomeScreenProps>
}

/**
 * The cards that other areas bring to the home screen, each with a line, as a `lateComponent`. What is not here is not
 * shown. The screen's own cards show by themselves once what they lead to is mounted.
 */
export const homeCards: Partial<HomeCards> = {}
