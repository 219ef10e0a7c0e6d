/*
 * Takes the student from the tutor to another part of the app. Study views are set in the study
 * page's state before the tab opens, while the places in `routes` go through their hash.
 */
import { handOffOpenHash } from '@/core/links/openHash'
import { useNavStack } from '@/core/nav/navStack'
import { setPlannerDay, setPlannerExam, setStudyView } from '@/study/shared/studyPageState'
import type { TutorPlace } from '@/zerivu/entry/tutorProps'
import { exploreLibrary } from '../createScreenActions'

const nav = useNavStack.getState
const routes = { focus: '#/focus', room: '#/study/crowd', duels: '#/study/duels', memory: '#/memory' }

export function returnToStudy(view: 'plan' | 'timer') {
  setStudyView(view)
  nav().openStudyTab()
}

export function openTutorPlace({ target, day, examId }: TutorPlace) {
  if (nav().dock.docked) nav().closeAi()
  switch (target) {
    case 'exam':
    case 'planner':
      // An exam or day that is missing leaves the planner's present choice untouched.
      if (target === 'exam' && examId) setPlannerExam(examId)
      if (day) setPlannerDay(day)
      return returnToStudy('plan')
    case 'timer':
      return returnToStudy('timer')
    case 'library':
      return exploreLibrary()
    default:
      handOffOpenHash(routes[target])
  }
}
