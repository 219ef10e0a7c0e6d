/*
 * Moves one element between the header and the place of work with a spring, in coordinates
 * relative to the sheet. Scrolling, resizing, focus changes, changed markers and `setBusy` all end
 * in `wake`, which asks for a frame; `run` then lets `move` take one step and decide whether to go
 * on, look again later or stop. `point` is null while the spark is at home, and `isLanded` tells
 * the flight from the stay at the work. The owner must call `end`, which releases the observers,
 * listeners and timers.
 */
import { distanceTo, elementCentre, type MovingPoint, type Point, speedOf, stepSpring } from './sparkSpring'

/**
 * A gap of 500 ms between frames counts as 64 ms, since one huge step would throw the spring far
 * past its target.
 */
const longestStepMs = 64
/** The flame turns back into a spark for this long before it flies home. */
const farewellMs = 750
const igniteMs = 650
/**
 * A resting spark needs no frames, but its target may move without any event, so it is measured
 * again at this interval.
 */
const lookAgainMs = 250
/** The focus moves the composer, and with it everything above. */
const focusMovesMs = 900
const flightStiffness = 4.6
const landedStiffness = 3.8

interface Places {
  home: Element | null
  /** The active thinking step or, until there is one, the waiting line. */
  work: Element | null
  log: Element | null
  isWriting: boolean
}

/**
 * Flies the header's spark to where the tutor works while an answer is awaited, and home when its text begins. It moves
 * frame by frame, because its target moves with the conversation. `spark` stands in the sheet's element.
 */
export function createSparkFlight(spark: HTMLElement, sheet: HTMLElement) {
  let isBusy = false
  let point: MovingPoint | null = null
  let isLanded = false
  let farewellEnd = 0
  let focusEnd = 0
  // Kept between frames to spare the queries, and emptied by `lookAround` when the markers may
  // have changed.
  let places: Places | null = null
  // 0 means that no frame is requested, which `wake` relies on to keep a single loop running.
  let frame = 0
  let lastFrame = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  let igniteTimer: ReturnType<typeof setTimeout> | undefined
  let transform = ''

  const find = (selector: string) => sheet.querySelector(selector)
  const findPlaces = (): Places => ({
    home: find('[data-spark-home]'),
    work: find('[data-spark-step="active"]') ?? find('[data-spark-wait]'),
    log: find('[role="log"]'),
    isWriting: find('[data-spark-text="writing"]') !== null,
  })

  // Measured from the sheet's corner, so the sheet's own movement doesn't count as movement of the
  // target.
  function centreOf(element: Element): Point {
    const corner = sheet.getBoundingClientRect()
    const { x, y } = elementCentre(element)
    return { x: x - corner.left, y: y - corner.top }
  }

  function show(form: 'spark' | 'flame') {
    if (spark.dataset.form === form) return
    spark.dataset.form = form
    if (form === 'spark') return
    spark.dataset.ignite = 'true'
    igniteTimer = setTimeout(() => delete spark.dataset.ignite, igniteMs)
  }

  function setAway(isAway: boolean) {
    spark.dataset.away = String(isAway)
    sheet.toggleAttribute('data-spark-away', isAway)
  }

  function land() {
    isLanded = true
    show('flame')
  }

  function goHome() {
    point = null
    isLanded = false
    setAway(false)
    show('spark')
  }

  /** Keeps a landed spark inside the visible part of the conversation, and hides it when its place is far outside. */
  function keepInView(target: Point, log: Element) {
    const corner = sheet.getBoundingClientRect().top
    const box = log.getBoundingClientRect()
    const [top, bottom] = [box.top - corner + 10, box.bottom - corner - 4]
    const margin = 0.6 * (bottom - top)
    // If 100 to 500 is visible, the margin is 240, and the spark hides once its target is above
    // -140 or below 740.
    spark.dataset.hidden = String(target.y < top - margin || target.y > bottom + margin)
    if (!point || (point.y >= top && point.y <= bottom)) return false
    const y = point.y < top ? top : bottom
    // Only speed that leads out of the visible part is dropped; speed back into it is kept.
    const leaves = point.y < top ? point.vy < 0 : point.vy > 0
    point = { ...point, y, vy: leaves ? 0 : point.vy }
    return true
  }

  function place() {
    if (!point) return
    const next = `translate3d(${point.x.toFixed(2)}px, ${point.y.toFixed(2)}px, 0)`
    if (next !== transform) spark.style.transform = next
    transform = next
  }

  /** Returns whether the next frame is needed, or after which time to look again. */
  function move(now: number, seconds: number): boolean | number {
    places ??= findPlaces()
    const { home, work, log, isWriting } = places
    const isFlying = isBusy && !isWriting
    // Without a home, or at home with nothing to fly to, the loop stops until something wakes it.
    if (!home || (!point && (!isFlying || !work))) return false

    if (!point) {
      point = { ...centreOf(home), vx: 0, vy: 0 }
      setAway(true)
    }
    if (isFlying) {
      if (!work) return lookAgainMs
      const target = centreOf(work)
      if (isLanded) target.y += 5
      point = stepSpring(point, target, isLanded ? landedStiffness : flightStiffness, seconds)
      if (!isLanded && distanceTo(point, target) < 5 && speedOf(point) < 120) land()
      const isHeldBack = isLanded && log !== null && keepInView(target, log)
      place()
      // A spark held at the edge can't reach its target's height, so only the sideways distance
      // counts. Otherwise frames would be requested for as long as it is held.
      const isThere = distanceTo(point, isHeldBack ? { x: target.x, y: point.y } : target) < 0.6
      return isThere && speedOf(point) < 10 && now > focusEnd ? lookAgainMs : true
    }

    spark.dataset.hidden = 'false'
    // Runs once per farewell, as the form is then `spark`. With `now` at 10000, the spark stays
    // put until 10750 and flies after that.
    if (spark.dataset.form === 'flame') {
      show('spark')
      farewellEnd = now + farewellMs
    }
    if (now < farewellEnd) return true
    const target = centreOf(home)
    point = stepSpring(point, target, flightStiffness, seconds)
    place()
    if (distanceTo(point, target) >= 0.6 || speedOf(point) >= 10) return true
    goHome()
    return false
  }

  function run(now: number) {
    // The first frame after a pause has no predecessor and counts as 16 ms.
    const elapsedMs = lastFrame ? Math.min(longestStepMs, now - lastFrame) : 16
    const next = move(now, elapsedMs / 1000)
    frame = next === true ? requestAnimationFrame(run) : 0
    lastFrame = next === true ? now : 0
    if (typeof next === 'number') timer = setTimeout(wake, next)
  }

  function wake() {
    if (!isBusy && !point) return
    clearTimeout(timer)
    frame ||= requestAnimationFrame(run)
  }

  function lookAround() {
    places = null
    wake()
  }

  const sizes = new ResizeObserver(wake)
  const changes = new MutationObserver(lookAround)
  const listeners = new AbortController()
  const { signal } = listeners
  const onFocus = () => {
    focusEnd = performance.now() + focusMovesMs
    wake()
  }
  // Scroll events don't bubble, so those of the inner elements are only caught while capturing.
  sheet.addEventListener('scroll', wake, { capture: true, passive: true, signal })
  sheet.addEventListener('focusin', onFocus, { signal })
  sheet.addEventListener('focusout', onFocus, { signal })
  // The attributes that the flight itself sets are not in this list, so its own changes don't wake
  // it.
  changes.observe(sheet, {
    childList: true,
    subtree: true,
    attributes: true,
    attributeFilter: ['data-spark-step', 'data-spark-wait', 'data-spark-text'],
  })
  const log = find('[role="log"]')
  // A scrolling box can keep its size while its content grows, so its first child is watched too.
  for (const element of [sheet, log, log?.firstElementChild]) if (element) sizes.observe(element)

  return {
    setBusy(busy: boolean) {
      isBusy = busy
      lookAround()
    },
    end() {
      listeners.abort()
      sizes.disconnect()
      changes.disconnect()
      cancelAnimationFrame(frame)
      clearTimeout(timer)
      clearTimeout(igniteTimer)
      // Also takes `data-spark-away` off the sheet, which can outlive the flight.
      goHome()
    },
  }
}
