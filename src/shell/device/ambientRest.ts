const movingMs = 8000
const calmMs = 2000
/** Pausing takes such a device about as long as answering a tap, so the answer comes first. */
const tapMs = 300

/**
 * Limits decorative animations on weak devices. They rest when the student touches, types or scrolls, resume two seconds
 * after the last input, and rest again after running for eight seconds. The root element is marked with
 * `data-ambient-rest` meanwhile. Once it also has `data-rest-held`, the rules of restLoopsPlugin pause what moves.
 * Returns its cleanup.
 */
export function runAmbientRest(): () => void {
  const page = document.documentElement
  const stop = new AbortController()
  const options = { capture: true, passive: true, signal: stop.signal }
  let timer = window.setTimeout(rest, movingMs)
  let holdTimer: number | undefined

  function rest() {
    beginRest()
    hold()
  }

  function beginRest() {
    clearTimeout(timer)
    page.toggleAttribute('data-ambient-rest', true)
  }

  function hold() {
    clearTimeout(holdTimer)
    holdTimer = undefined
    page.toggleAttribute('data-rest-held', true)
  }

  function holdSoon() {
    clearTimeout(holdTimer)
    holdTimer = window.setTimeout(hold, tapMs)
  }

  function press() {
    beginRest()
    holdSoon()
  }

  function lift() {
    if (holdTimer) holdSoon()
  }

  function wake() {
    page.removeAttribute('data-ambient-rest')
    page.removeAttribute('data-rest-held')
  }

  function wakeLater() {
    clearTimeout(timer)
    timer = window.setTimeout(() => {
      wake()
      timer = window.setTimeout(rest, movingMs)
    }, calmMs)
  }

  window.addEventListener('pointerdown', press, options)
  window.addEventListener('pointerup', lift, options)
  for (const type of ['keydown', 'scroll']) window.addEventListener(type, rest, options)
  for (const type of ['pointerup', 'pointercancel', 'keydown', 'scroll']) {
    window.addEventListener(type, wakeLater, options)
  }

  return () => {
    stop.abort()
    clearTimeout(timer)
    clearTimeout(holdTimer)
    wake()
  }
}
