import { isPushAvailable } from './nativeNotices'

const longestWait = 10_000

let token: string | null = null
let registration: Promise<void> | null = null

/** The address of this device for pushes; null when it has none, or none yet. */
export async function readPushToken(): Promise<string | null> {
  registration ??= register().catch(() => {})
  await registration
  return token
}

async function register() {
  if (!(await isPushAvailable())) return
  const { PushNotifications } = await import('@capacitor/push-notifications')
  await new Promise<void>(answered => {
    // The system may give a new token at any time.
    const take = (next: string | null) => {
      token = next
      answered()
    }
    setTimeout(answered, longestWait)
    Promise.all([
      PushNotifications.addListener('registration', ({ value }) => take(value)),
      PushNotifications.addListener('registrationError', () => take(null)),
    ])
      .then(() => PushNotifications.register())
      .catch(() => answered())
  })
}
