const properties = [
  { name: '--drawer-swipe-movement-x', syntax: '<length>', initialValue: '0px' },
  { name: '--drawer-swipe-movement-y', syntax: '<length>', initialValue: '0px' },
  { name: '--drawer-snap-point-offset', syntax: '<length>', initialValue: '0px' },
  { name: '--drawer-swipe-progress', syntax: '<number>', initialValue: '0' },
  { name: '--drawer-swipe-strength', syntax: '<number>', initialValue: '1' },
]

/**
 * Base UI registers these properties when the first sheet opens. Registering restyles the whole page, which on a long
 * screen delays that sheet noticeably. So they are registered early, and Base UI then leaves them as they are.
 */
export function registerSwipeProperties() {
  try {
    for (const property of properties) CSS.registerProperty({ ...property, inherits: false })
  } catch {
    // The sheets also work in a browser that can't register properties.
  }
}
