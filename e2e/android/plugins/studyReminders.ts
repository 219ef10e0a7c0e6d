/*
 * Reports push and notices as available, and accepts reminders without keeping them.
 */
import type { ShellPlugin } from '../plugin'

export default (): ShellPlugin => ({
  name: 'StudyReminders',
  methods: {
    setReminders: () => {},
    clearAll: () => {},
    pushAvailable: () => ({ available: true }),
    noticeEnabled: () => ({ enabled: true }),
  },
})
