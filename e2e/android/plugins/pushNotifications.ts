import type { ShellPlugin } from '../plugin'

/** The student grants what is asked; the token arrives as the event `registration`, which the test sends. */
export default (): ShellPlugin => {
  let receive = 'prompt'
  return {
    name: 'PushNotifications',
    methods: {
      checkPermissions: () => ({ receive }),
      requestPermissions: () => ({ receive: (receive = 'granted') }),
      register: () => {},
      unregister: () => {},
      createChannel: () => {},
      getDeliveredNotifications: () => ({ notifications: [] }),
      removeDeliveredNotifications: () => {},
      removeAllDeliveredNotifications: () => {},
    },
  }
}
