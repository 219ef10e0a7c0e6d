import type { ShellPlugin } from '../plugin'

/** The student always grants the permission. To deliver a token, a test sends the `registration` event. */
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
