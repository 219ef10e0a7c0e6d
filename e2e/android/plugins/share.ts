/*
 * Says that sharing is possible, and answers each share with an empty activity type.
 */
import type { ShellPlugin } from '../plugin'

export default (): ShellPlugin => ({
  name: 'Share',
  methods: { canShare: () => ({ value: true }), share: () => ({ activityType: '' }) },
})
