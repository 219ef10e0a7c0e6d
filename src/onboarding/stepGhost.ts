import { prefersReducedMotion } from '@/ui/env/signals'

/** A copy of the page that leaves, as the student last saw it. */
interface StepCapture {
  /** 1 forward, -1 back. */
  direction: StepDirection
  ghost: HTMLElement
  scrollTop: number
}
export type StepDirection = 1 | -1

let liveLayer: HTMLElement | null = null
let capture: StepCapture | null = null

/** Sets the layer that the next capture copies. Returns its cleanup. */
export function registerLiveLayer(layer: HTMLElement) {
  liveLayer = layer
  return () => {
    liveLayer = null
    capture = null
  }
}

/** Call it just before a step opens another one: 1 ahead, -1 back. Without it the page changes at once. */
export function captureStepGhost(direction: StepDirection) {
  capture = null
  if (!liveLayer || prefersReducedMotion()) return
  const ghost = liveLayer.cloneNode(true) as HTMLElement
  copyTypedTexts(liveLayer, ghost)
  freezeAnimations(liveLayer, ghost)
  renameIds(ghost)
  delete ghost.dataset.live
  ghost.setAttribute('aria-hidden', 'true')
  ghost.setAttribute('inert', '')
  capture = { direction, ghost, scrollTop: findScrollArea(liveLayer)?.scrollTop ?? 0 }
}

export function takeStepCapture() {
  const taken = capture
  capture = null
  return taken
}

export const findScrollArea = (layer: HTMLElement) => layer.querySelector<HTMLElement>('[data-scroll]')

function copyTypedTexts(live: HTMLElement, ghost: HTMLElement) {
  const fields = 'input, textarea'
  const copies = ghost.querySelectorAll<HTMLInputElement>(fields)
  for (const [index, field] of live.querySelectorAll<HTMLInputElement>(fields).entries()) {
    copies[index]!.value = field.value
  }
}

/** A copy starts its animations from the beginning: an entrance would play again, and a loop would jump. */
function freezeAnimations(live: HTMLElement, ghost: HTMLElement) {
  const elements = [...live.querySelectorAll<HTMLElement>('*')]
  const copies = ghost.querySelectorAll<HTMLElement>('*')
  for (const animation of live.getAnimations?.({ subtree: true }) ?? []) {
    const { target, pseudoElement } = animation.effect as KeyframeEffect
    const copy = copies[elements.indexOf(target as HTMLElement)]
    if (!(animation instanceof CSSAnimation) || !copy || pseudoElement) continue
    const { transform, opacity } = getComputedStyle(target!)
    Object.assign(copy.style, { animation: 'none', transform, opacity })
  }
}

/** The copy stands beside the live page for a moment: no id may be there twice, and its drawings need their own. */
function renameIds(ghost: HTMLElement) {
  const renamed = new Map<string, string>()
  for (const element of ghost.querySelectorAll('[id]')) {
    renamed.set(element.id, `${element.id}-leaving`)
    element.id += '-leaving'
  }
  if (renamed.size === 0) return
  for (const { attributes } of ghost.querySelectorAll('*')) {
    for (const attribute of attributes) {
      const { name, value } = attribute
      if (!value.includes('#')) continue
      if (name === 'href' || name === 'xlink:href') {
        const id = renamed.get(value.slice(1))
        if (id && value.startsWith('#')) attribute.value = `#${id}`
      } else if (value.includes('url(')) {
        attribute.value = value.replace(
          /(url\(["']?#)([^"')]+)/g,
          (_, start: string, id: string) => start + (renamed.get(id) ?? id),
        )
      }
    }
  }
}
