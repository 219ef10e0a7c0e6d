/*
 * Accepts changes to the status bar's look and visibility, and keeps none of them.
 */
import type { ShellPlugin } from '../plugin'

export default (): ShellPlugin => ({
  name: 'StatusBar',
  methods: {
    setStyle: () => {},
    setBackgroundColor: () => {},
    setOverlaysWebView: () => {},
    show: () => {},
    hide: () => {},
  },
})
