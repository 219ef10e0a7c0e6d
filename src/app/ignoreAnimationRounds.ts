/**
 * React listens for every event there is, also for the end of each round of an endless animation. While anybody listens
 * for that, the browser wakes the page at each one, which keeps a weak phone busy on a screen where nothing happens.
 * Nothing in the app needs it. Must be called before React renders.
 */
export function ignoreAnimationRounds() {
  const add = HTMLElement.prototype.addEventListener
  HTMLElement.prototype.addEventListener = function (this: HTMLElement, type: string, ...rest: [never, never?]) {
    if (type !== 'animationiteration') add.call(this, type, ...rest)
  }
}
