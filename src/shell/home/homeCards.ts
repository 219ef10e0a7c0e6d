import type { ComponentType } from 'react'
import { HomeLearningPath } from '../guides/path/HomeLearningPath'
import type { TabProps } from '../screenActions'

interface HomeCards {
  Occasion: ComponentType<TabProps['home']>
  /** The tutor's card; without it the greeting asks nothing either. */
  Ask: ComponentType<TabProps['home']>
  Plan: ComponentType<TabProps['home']>
  Room: ComponentType<TabProps['home']>
  LearningPath: ComponentType<TabProps['home']>
  GradeHandouts: ComponentType<TabProps['home']>
  KnowMe: ComponentType<TabProps['home']>
}

/** Where other areas join the home screen, each with a line, from top to bottom. What is not here is not shown. */
export const homeCards: Partial<HomeCards> = {
  LearningPath: HomeLearningPath,
}
