/*
 * Accepts opening and closing the in-app browser, and does nothing.
 */
import type { ShellPlugin } from '../plugin'

export default (): ShellPlugin => ({ name: 'Browser', methods: { open: () => {}, close: () => {} } })
