import type { TimerState } from '../../../src/study/data/records/timer'
import type { ShellPlugin } from '../plugin'

/**
 * Only stores the state that the app sets. To simulate what a phone's timer does by itself, a test overrides `getState`
 * or sends the `stateChanged` event, in both cases with {state, events}.
 */
export default (): ShellPlugin => {
  let state: TimerState | null = null
  let notifications = 'prompt'
  let widgetArt = ''
  return {
    name: 'StudyTimer',
    methods: {
      setState: (options: { state: TimerState }) => {
        state = options.state
      },
      getState: () => ({ state, events: [] }),
      acknowledgeEvents: () => {},
      getExactAlarmStatus: () => ({ required: true, granted: true }),
      requestExactAlarmAccess: () => {},
      alert: () => {},
      cue: () => {},
      setAlertPreferences: () => {},
      checkPermissions: () => ({ notifications }),
      requestPermissions: () => ({ notifications: (notifications = 'granted') }),
      openNotificationSettings: () => {},
      setWidgetArt: ({ key }: { key: string }) => {
        widgetArt = key
      },
      getWidgetArtKey: () => ({ key: widgetArt }),
    },
  }
}
