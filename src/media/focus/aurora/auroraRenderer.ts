import { watchVisibility } from '@/ui/activity/visibility'
import { type AuroraLook, easeInOut } from './auroraLook'
import { createAuroraPainter } from './auroraPainter'

interface AuroraState {
  look: AuroraLook
  /** Stops the light, but not the fading in. */
  paused: boolean
  /** Draws one picture and lets nothing move. */
  still: boolean
  /** False while another page covers the aurora, or while its own page moves in or out. */
  active: boolean
}

/** Somewhat less than a thirtieth of a second, since the browser's frames don't come at exact times. */
const shortestGapMs = 1000 / 30 - 2
const longestStepSeconds = 0.06
const fadeInSeconds = 1.6

/**
 * Puts a canvas into the container and draws the aurora on it: at most 30 frames a second, and none that nobody sees.
 * Without WebGL the container stays empty.
 */
export function createAuroraRenderer(container: HTMLElement) {
  const canvas = document.createElement('canvas')
  canvas.style.cssText = 'display: block; width: 100%; height: 100%'
  const gl = canvas.getContext('webgl2', {
    alpha: true,
    premultipliedAlpha: true,
    antialias: false,
    depth: false,
    stencil: false,
  })
  if (!gl) return null

  let painter = createAuroraPainter(gl)
  let state: AuroraState | null = null
  let isInView = true
  const moment = { seconds: 0, hueSeconds: 0 }
  /** From 0 to 1. */
  let intro = 0
  let frame = 0
  /** Null when the light stood still before the next frame, which then takes a short step. */
  let drawnAt: number | null = null

  function draw() {
    if (!state) return
    painter?.paint(state.look, { ...moment, presence: state.still ? 1 : easeInOut(intro) })
  }

  function fitCanvas() {
    const width = Math.max(1, container.clientWidth)
    const height = Math.max(1, container.clientHeight)
    if (canvas.width === width && canvas.height === height) return
    canvas.width = width
    canvas.height = height
    // A canvas that changes its size is empty.
    if (!frame) draw()
    start()
  }

  const isSeen = () => isInView && state?.active === true

  function start() {
    if (!frame && painter && isSeen()) frame = requestAnimationFrame(step)
  }

  function step(now: number) {
    frame = 0
    if (!state || !isSeen()) return
    if (drawnAt !== null && now - drawnAt < shortestGapMs) return start()

    const stepSeconds = drawnAt === null ? 1 / 30 : Math.min(longestStepSeconds, (now - drawnAt) / 1000)
    const isMoving = !state.paused && !state.still
    if (isMoving) {
      moment.seconds += stepSeconds * state.look.speed
      moment.hueSeconds += stepSeconds
    }
    intro = Math.min(1, intro + stepSeconds / fadeInSeconds)
    draw()
    const goesOn = isMoving || (intro < 1 && !state.still)
    drawnAt = goesOn ? now : null
    if (goesOn) start()
  }

  function stop() {
    cancelAnimationFrame(frame)
    frame = 0
    drawnAt = null
  }

  canvas.addEventListener('webglcontextlost', event => {
    // Without this the browser never restores the context.
    event.preventDefault()
    stop()
    painter = null
    canvas.style.opacity = '0'
  })
  canvas.addEventListener('webglcontextrestored', () => {
    painter = createAuroraPainter(gl)
    canvas.style.opacity = ''
    draw()
    start()
  })

  container.append(canvas)
  fitCanvas()
  const sizes = new ResizeObserver(fitCanvas)
  sizes.observe(container)
  const stopWatching = watchVisibility(container, visible => {
    isInView = visible
    if (visible) start()
    else stop()
  })

  return {
    show(next: AuroraState) {
      const isFirst = state === null
      state = next
      if (!next.active) stop()
      if (isFirst || (!frame && isSeen())) draw()
      start()
    },
    end() {
      stop()
      sizes.disconnect()
      stopWatching()
      painter?.release()
      painter = null
      canvas.remove()
      // A removed canvas would otherwise keep its memory on the GPU until the next garbage collection.
      gl.getExtension('WEBGL_lose_context')?.loseContext()
    },
  }
}
