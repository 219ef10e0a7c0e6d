import type { WidgetPlan } from '../../../src/widget/plan/widgetPlan'
import type { ShellPlugin } from '../plugin'

/**
 * Remembers its plan's key and whether a widget was added. Its launcher adds one as soon as it is asked. To simulate a
 * tap on the widget, a test answers `consumeTap`.
 */
export default (): ShellPlugin => {
  let key: string | null = null
  let installed = false
  return {
    name: 'HomeWidget',
    methods: {
      setPlan: (plan: WidgetPlan) => {
        key = plan.key
      },
      getPlanKey: () => ({ key }),
      setStudy: () => {},
      consumeTap: () => ({ id: null }),
      clear: () => {
        key = null
      },
      status: () => ({ installed, canPin: true }),
      requestPin: () => {
        installed = true
        return { requested: true }
      },
      capabilities: () => ({ live: true }),
    },
  }
}
