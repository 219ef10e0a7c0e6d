import type { NativePinState } from '../../../src/study/data/timer/focusLock'
import type { ShellPlugin } from '../plugin'

/** The student accepts screen pinning at once. To unpin the screen, a test sends the `change` event. */
export default (): ShellPlugin => {
  const pin: NativePinState = { state: 'none', foreground: true, pinningSetting: 1 }
  return {
    name: 'FocusLock',
    methods: {
      start: () => Object.assign(pin, { state: 'pinned' }),
      stop: () => Object.assign(pin, { state: 'none' }),
      state: () => pin,
      openSettings: () => {},
    },
  }
}
