/*
 * Accepts showing and hiding the splash screen, with no effect.
 */
import type { ShellPlugin } from '../plugin'

export default (): ShellPlugin => ({ name: 'SplashScreen', methods: { show: () => {}, hide: () => {} } })
