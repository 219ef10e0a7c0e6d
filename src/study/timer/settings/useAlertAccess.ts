import { useEffect, useState } from 'react'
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

  useEffect(() => {
    function read() {
      if (document.hidden) return
      getNotificationPermission().then(setPermission)
      readExactAlarm()
    }
    read()
    document.addEventListener('visibilitychange', read)
    return () => document.removeEventListener('visibilitychange', read)
  }, [])

  return { permission, setPermission, lacksExactAlarm, readExactAlarm }
}
