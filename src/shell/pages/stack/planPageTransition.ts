export type PageMotion = 'slide' | 'rise'

export interface PageTransitionPlan {
  type: 'push' | 'pop' | 'replace'
  /** The page that arrives on top. */
  enter: string
  /** The page that was on top. */
  leave: string
  /** 1 forward, -1 back. */
  dir: 1 | -1
  motion: PageMotion
  /** The leaving page has left the stack, and stays for its animation only. */
  removesLeave: boolean
}

const beginsWith = (list: readonly string[], start: readonly string[]) =>
  list.length > start.length && start.every((key, index) => key === list[index])

/** Returns the transition from the old pages to the new ones, or null if the top page stays the same. */
export function planPageTransition(
  before: readonly string[],
  after: readonly string[],
  motionOf: (key: string) => PageMotion,
): PageTransitionPlan | null {
  const leave = before.at(-1)
  const enter = after.at(-1)
  if (leave === undefined || enter === undefined || leave === enter) return null
  if (beginsWith(after, before)) {
    return { type: 'push', enter, leave, dir: 1, motion: motionOf(enter), removesLeave: false }
  }
  if (beginsWith(before, after)) {
    return { type: 'pop', enter, leave, dir: -1, motion: motionOf(leave), removesLeave: true }
  }
  return { type: 'replace', enter, leave, dir: 1, motion: motionOf(enter), removesLeave: true }
}

export type PageAnimation =
  | 'slide-in'
  | 'slide-cover'
  | 'slide-uncover'
  | 'slide-out'
  | 'rise-in'
  | 'rise-out'
  /** The page doesn't move, and stays visible behind the other one. */
  | null

/** Returns the animations of the entering and the leaving page, and which of the two is on top. */
export function transitionAnimations({ motion, dir }: PageTransitionPlan) {
  const isForward = dir === 1
  const [enter, leave]: PageAnimation[] =
    motion === 'slide'
      ? isForward
        ? ['slide-in', 'slide-cover']
        : ['slide-uncover', 'slide-out']
      : isForward
        ? ['rise-in', null]
        : [null, 'rise-out']
  return { enter: enter!, leave: leave!, top: isForward ? ('enter' as const) : ('leave' as const) }
}
