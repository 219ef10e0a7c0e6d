import type { ReactNode } from 'react'
import { type PageMotion, type PageTransitionPlan, planPageTransition } from './planPageTransition'

export interface StackPage {
  /** Unique in the stack. */
  key: string
  motion: PageMotion
  /** The page stands in a scrolling frame, which can be pulled to refresh. */
  scroll: boolean
  element: ReactNode
}

interface Transition {
  id: number
  plan: PageTransitionPlan
  /** Out of the stack, and drawn for its animation only. */
  leaving: StackPage | null
  /** The page that arrives has yet to be built. */
  isNew: boolean
}

export interface StackState {
  /** The pages at the last change of the stack, bottom first. */
  pages: StackPage[]
  transition: Transition | null
  /** Left, but still there as the student left them. */
  kept: StackPage[]
  /** Every page that stands, in the order in which they came: no page is moved in the document, or it would start anew. */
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

/** The stack has other pages than before. */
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
