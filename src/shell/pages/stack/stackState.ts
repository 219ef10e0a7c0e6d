import type { ReactNode } from 'react'
import { type PageMotion, type PageTransitionPlan, planPageTransition } from './planPageTransition'

export interface StackPage {
  /** Unique in the stack. */
  key: string
  motion: PageMotion
  /** Wraps the page in a scrolling frame, which can be pulled to refresh. */
  scroll: boolean
  /** Dark in both themes, also while its content is on its way. */
  dark?: boolean
  element: ReactNode
}

interface Transition {
  id: number
  plan: PageTransitionPlan
  /** The page that was removed from the stack and stays mounted for its exit animation. */
  leaving: StackPage | null
  /** True when the entering page was not mounted before. */
  isNew: boolean
}

export interface StackState {
  /** The pages at the last change of the stack, bottom first. */
  pages: StackPage[]
  transition: Transition | null
  /** Recently closed pages. They stay mounted, so that they reopen as the student left them. */
  kept: StackPage[]
  /**
   * The keys of all mounted pages, in the order of mounting. Rendering in this order means that no page is ever moved
   * in the DOM, which would reset its scroll position and animations.
   */
  standing: string[]
}

const keptPages = 2

export const keysOf = (pages: readonly StackPage[]) => pages.map(page => page.key)

export const startStack = (pages: StackPage[]): StackState => ({
  pages,
  transition: null,
  kept: [],
  standing: keysOf(pages),
})

let transitions = 0

/** Returns the state after the stack's pages have changed, with a transition if the change is animated. */
export function changeStack(before: StackState, pages: StackPage[], isAnimated: boolean): StackState {
  const keys = keysOf(pages)
  const left = before.pages.filter(page => !keys.includes(page.key))
  const kept = [...before.kept, ...left.filter(page => page.motion === 'slide' && page.scroll)]
    .filter(page => !keys.includes(page.key))
    .slice(-keptPages)

  const motionOf = (key: string) => [...pages, ...before.pages].find(page => page.key === key)?.motion ?? 'slide'
  const plan = isAnimated ? planPageTransition(keysOf(before.pages), keys, motionOf) : null
  const leaving = plan?.removesLeave ? (left.find(page => page.key === plan.leave) ?? null) : null

  const needed = [...keys, ...keysOf(kept), ...(leaving ? [leaving.key] : [])]
  return {
    pages,
    transition: plan && { id: ++transitions, plan, leaving, isNew: !before.standing.includes(plan.enter) },
    kept,
    standing: [...new Set([...before.standing.filter(key => needed.includes(key)), ...needed])],
  }
}

export function endTransition(state: StackState): StackState {
  const needed = [...keysOf(state.pages), ...keysOf(state.kept)]
  return { ...state, transition: null, standing: state.standing.filter(key => needed.includes(key)) }
}
