/*
 * Draws the settings rows for notification permission and for exact alarms, and offers to turn on
 * what is still off. useNoticeState reads the device's state at mount, whenever the page becomes
 * visible again and after each action started from a row. The rows are drawn from that state
 * alone, so an action changes them only through the reading that follows it.
 */
import { useEffect, useRef, useState } from 'react'
import { requestExactAlarmAccess } from '@/study/data/timer/nativeTimer'
import { openAlertPermissionSettings } from '@/study/shared/notifications'
import { requestNotificationPermission } from '@/study/timer/notify/requestNotificationPermission'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { Icon } from '@/ui/icons/Icon'
import { ListRow } from '@/ui/surfaces/ListRow'
import { RowActionLabel } from '../rows/RowEnd'
import { ToneTile } from '../rows/ToneTile'
import {
  browserDeniedText,
  canTurnOn,
  type NoticePermission,
  type NoticeState,
  noticePermissionTexts,
  readNoticeState,
} from './noticePermission'
import { SettingsGroup } from './SettingsGroup'
import { WholeText } from './WholeText'

/** Whether the app may notify, and on time. Draws nothing on a device that knows no notifications. */
export function NotificationRows() {
  const { state, runThenRead } = useNoticeState()
  // The state is null until the first reading arrives, so the group appears only then.
  if (!state || state.permission === 'unsupported') return null
  const { permission, needsExactAlarms } = state
  const isGranted = permission === 'granted'
  // When this is false the row has neither a click handler nor an action label.
  const isOffered = canTurnOn(permission)
  // Only an undecided permission can still be asked for directly; otherwise the way leads through
  // the settings.
  const turnOn = permission === 'prompt' ? requestNotificationPermission : openAlertPermissionSettings

  return (
    <SettingsGroup label="اعلان و یادآور">
      <ListRow
        leading={<ToneTile tone={isGranted ? 'brand' : 'ember'} icon="bell" />}
        title="اعلان‌ها"
        subtitle={<WholeText>{describePermission(permission, isOffered)}</WholeText>}
        trailing={
          isGranted ? (
            <Icon name="check" size={17} strokeWidth={2.6} className="shrink-0 text-brand-text" />
          ) : (
            isOffered && <RowActionLabel label="روشن کن" />
          )
        }
        onClick={isOffered ? () => void runThenRead(turnOn) : undefined}
      />
      {needsExactAlarms && (
        <ListRow
          leading={<ToneTile tone="neutral" icon="clock" />}
          title="زنگ سرِ وقت"
          subtitle={<WholeText>اختیاری؛ بدونش زنگ پایان دور ممکنه چند ثانیه دیر بخوره</WholeText>}
          trailing={<RowActionLabel label="روشن کن" />}
          onClick={() => void runThenRead(requestExactAlarmAccess)}
        />
      )}
    </SettingsGroup>
  )
}

/**
 * A refusal that can't be undone from here gets the browser's own explanation. A refusal that can
 * be gets the usual text for its permission.
 */
const describePermission = (permission: Exclude<NoticePermission, 'unsupported'>, isOffered: boolean) =>
  permission === 'denied' && !isOffered ? browserDeniedText : noticePermissionTexts[permission]

/** The state is read anew whenever the student comes back, because the phone's own settings may have changed it. */
function useNoticeState() {
  const [state, setState] = useState<NoticeState | null>(null)
  // Numbers the readings so that only the newest may set the state. If readings 1 and 2 overlap
  // and 1 answers last, 1 no longer equals 2 and its result is dropped.
  const latestRead = useRef(0)

  const read = useLatestCallback(async () => {
    const own = ++latestRead.current
    const next = await readNoticeState()
    if (own === latestRead.current) setState(next)
  })

  useEffect(() => {
    void read()
    // The event also fires when the page gets hidden, and that case is skipped.
    const readWhenVisible = () => void (document.hidden || read())
    document.addEventListener('visibilitychange', readWhenVisible)
    return () => {
      document.removeEventListener('visibilitychange', readWhenVisible)
      // Answers that are still on their way are dropped.
      latestRead.current++
    }
  }, [read])

  const runThenRead = async (change: () => Promise<unknown>) => {
    // The reading waits for the change to finish, or it could still show the old permission.
    await change()
    await read()
  }
  return { state, runThenRead }
}
