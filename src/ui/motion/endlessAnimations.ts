interface EndlessAnimation {
  target: Element
  /** Of its keyframes. */
  name: string
  isRunning: boolean
}

const listLifeMs = 1000

let list: EndlessAnimation[] = []
let listedAt = Number.NEGATIVE_INFINITY
let isWatching = false

/** What moves without end in the document. One list serves all who ask within a second, unless something has started. */
export function scanLoopAnimations(): EndlessAnimation[] {
  if (!isWatching) {
    isWatching = true
    const forget = () => {
      listedAt = Number.NEGATIVE_INFINITY
    }
    document.addEventListener('animationstart', forget, { capture: true, passive: true })
  }
  if (performance.now() - listedAt > listLifeMs) {
    list = findEndless()
    listedAt = performance.now()
  }
  return list
}

function findEndless() {
  return (document.getAnimations?.() ?? []).flatMap((animation): EndlessAnimation[] => {
    const { effect, playState } = animation
    if (playState !== 'running' && playState !== 'paused') return []
    if (!(effect instanceof KeyframeEffect) || effect.getTiming().iterations !== Infinity || !effect.target) return []
    const name = animation instanceof CSSAnimation ? animation.animationName : ''
    return [{ target: effect.target, name, isRunning: playState === 'running' }]
  })
}

/** Marks what moves without end inside the element now. Returns a function that removes the marks. */
export function holdLoops(root: Element, attribute: string) {
  const held = scanLoopAnimations()
    .map(({ target }) => target)
    .filter(target => target !== root && root.contains(target))
  for (const element of held) element.setAttribute(attribute, '')
  return () => {
    for (const element of held) element.removeAttribute(attribute)
  }
}
