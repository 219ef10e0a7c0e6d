import { isPushAvailable } from './nativeNotices'

const longestWaitMs = 10_000

let token: string | null = null
let registration: Promise<void> | null = null

/** Returns this device's push token, or null if pushes are unavailable or no token has arrived yet. */
export async function readPushToken(): Promise<string | null> {
  registration ??= register().catch(() => {})
  await registration
  return token
}

async function register() {
  if (!(await isPushAvailable())) return
  const { PushNotifications } = await import('@capacitor/push-notifications')
  await new Promise<void>(answered => {
    // The listeners are never removed, because the system may issue a new token at any time.
    const take = (next: string | null) => {
      token = next
      answered()
    }
    setTimeout(answered, longestWaitMs)
    Promise.all([
      PushNotifications.addListener('registration', ({ value }) => take(value)),
      PushNotifications.addListener('registrationError', () => take(null)),
    ])
      .then(() => PushNotifications.register())
      .catch(() => answered())
  })
}
