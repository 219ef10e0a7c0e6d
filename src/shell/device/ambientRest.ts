const movingMs = 8000
const calmMs = 2000

/**
 * Limits decorative animations on weak devices. They pause when the student touches, types or scrolls, resume two
 * seconds after the last input, and pause again after running for eight seconds. The rules of restLoopsPlugin pause them
 * while the root element is marked. Returns its cleanup.
 */
export function runAmbientRest(): () => void {
  const page = document.documentElement
  const stop = new AbortController()
  const options = { capture: true, passive: true, signal: stop.signal }
  let timer = window.setTimeout(rest, movingMs)

  function rest() {
    clearTimeout(timer)
    page.toggleAttribute('data-ambient-rest', true)
  }

  function wake() {
    page.removeAttribute('data-ambient-rest')
  }

  function wakeLater() {
    clearTimeout(timer)
    timer = window.setTimeout(() => {
      wake()
      timer = window.setTimeout(rest, movingMs)
    }, calmMs)
  }

  for (const type of ['pointerdown', 'keydown', 'scroll']) window.addEventListener(type, rest, options)
  for (const type of ['pointerup', 'pointercancel', 'keydown', 'scroll']) {
    window.addEventListener(type, wakeLater, options)
  }

  return () => {
    stop.abort()
    clearTimeout(timer)
    wake()
  }
}
