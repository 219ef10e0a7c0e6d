/*
 * Offers a way out when notifications or exact alarms are not allowed. The state comes from
 * useAlertAccess, and both permission requests hand their outcome back to it, so a row disappears
 * once its obstacle is gone.
 */
import { showToast } from '@/ui/toast/toast'
import { hasNativeTimer, requestExactAlarmAccess } from '../../data/timer/nativeTimer'
import { openAlertPermissionSettings } from '../../shared/notifications'
import { requestNotificationPermission } from '../notify/requestNotificationPermission'
import { SettingsActionRow } from './SettingsActionRow'
import { useAlertAccess } from './useAlertAccess'

/** What keeps the end of a round from being heard; nothing when all is well. */
export function AlertAccessRows() {
  const { permission, setPermission, lacksExactAlarm, readExactAlarm } = useAlertAccess()

  // Used for a denied permission, because a browser answers a repeated request without asking the
  // user again. Only the settings can change it then.
  function openSettings() {
    void openAlertPermissionSettings()
    // A page can't open the browser's settings.
    if (!hasNativeTimer())
      showToast.info('از تنظیمات مرورگر روشنش کن', { description: 'اجازهٔ اعلان همین سایت رو باز کن' })
  }

  // 'denied' and 'prompt' exclude each other, so at most two rows show. The fragment adds no
  // element of its own, so the dividing lines of the surrounding list fall between these rows as
  // well.
  return (
    <>
      {permission === 'denied' && (
        <SettingsActionRow
          title="اعلان‌ها خاموشه"
          description="وقتی از اپ بیرونی یا گوشی قفله، پایان دور خبر داده نمی‌شه. بزن تا تنظیمات اعلان ولمور توی گوشی باز بشه و روشنش کن."
          onClick={openSettings}
        />
      )}
      {permission === 'prompt' && (
        <SettingsActionRow
          title="اعلان‌ها خاموشه"
          description="بزن تا وقتی از اپ بیرونی یا گوشی قفله هم پایان دور رو خبر بدیم."
          onClick={() => requestNotificationPermission().then(setPermission)}
        />
      )}
      {lacksExactAlarm && (
        <SettingsActionRow
          title="زمان‌بندی دقیق اندروید"
          description="اختیاریه؛ بدونش هم تایمر با زمان واقعی برمی‌گرده، ولی زنگ پایان ممکنه چند ثانیه دیر بشه."
          onClick={() => requestExactAlarmAccess().then(readExactAlarm)}
        />
      )}
    </>
  )
}
