import { useEffect, useEffectEvent, useState } from 'react'
import {
  getNotificationPermission,
  type NotificationPermission,
  needsExactAlarmAccess,
} from '../../shared/notifications'

/** What the system lets the timer do; read anew when the student comes back from the system's settings. */
export function useAlertAccess() {
  const [permission, setPermission] = useState<NotificationPermission | null>(null)
  const [lacksExactAlarm, setLacksExactAlarm] = useState(false)

  function readExactAlarm() {
    needsExactAlarmAccess().then(setLacksExactAlarm)
  }

  const read = useEffectEvent(() => {
    if (document.hidden) return
    getNotificationPermission().then(setPermission)
    readExactAlarm()
  })
  useEffect(() => {
    read()
    const listener = () => read()
    document.addEventListener('visibilitychange', listener)
    return () => document.removeEventListener('visibilitychange', listener)
  }, [])

  return { permission, setPermission, lacksExactAlarm, readExactAlarm }
}
