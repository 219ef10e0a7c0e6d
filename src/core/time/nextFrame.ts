import { wait } from './wait'

/** Resolves with the next animation frame. A page in the background gets none, so there a timeout ends the wait. */
export function nextFrame() {
  return Promise.race([new Promise<unknown>(resolve => requestAnimationFrame(resolve)), wait(100)])
}
