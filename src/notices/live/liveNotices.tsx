import { z } from 'zod'
import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { vibrate } from '@/ui/device/vibrate'
import { showToast } from '@/ui/toast/toast'
import { openNoticeUrl } from '../openNoticeUrl'
import { playNoticeEvent } from '../pushes'
import { isDuelOpen } from './isDuelOpen'
import { LiveNoticeToast } from './LiveNoticeToast'
import { type LiveNotice, liveNoticeSchema } from './liveNotice'

// The same notice may arrive by the long poll, by a push and from the service worker, so repeats are filtered out.

const play = { tone: '#B8F03C', vibration: [90, 70, 90, 70, 260], action: null }
const looks: Record<string, { tone: string; vibration: number[]; action: string | null }> = {
  duel_invite: { ...play, action: 'بزن بریم' },
  duel_turn: { ...play, action: 'بزن بریم' },
  duel_result: { ...play, action: 'ببین' },
  cheer: { tone: '#FFC24D', vibration: [45, 70, 45], action: null },
}

const repeatWindowMs = 90_000
/** When each notice was last shown. */
const recent = new Map<string, number>()

function isRepeat({ kind, url, title }: LiveNotice) {
  const now = Date.now()
  for (const [key, at] of recent) if (now - at > repeatWindowMs) recent.delete(key)
  const key = `${kind}|${url.replace(/^\//, '')}|${title}`
  if (recent.has(key)) return true
  recent.set(key, now)
  return false
}

export function showLiveNotice(notice: LiveNotice) {
  notifyLocalChange('play')
  if (isRepeat(notice)) return
  const { kind, title, body, url, tag } = notice
  const { tone, vibration, action } = looks[kind] ?? play
  vibrate(vibration)
  // The open duel shows by itself what has happened, and the toast would lie over it.
  if (isDuelOpen(url)) return
  const open = () => {
    if (url) openNoticeUrl(url)
  }
  showToast.custom(id => <LiveNoticeToast {...{ title, body, tone, action, url }} onOpen={open} toastId={id} />, {
    id: tag ?? undefined,
    duration: 6000,
  })
}

const workerMessageSchema = liveNoticeSchema.extend({
  type: z.literal('play-notice'),
  kind: z.string().min(1),
  url: z.string().default(''),
})

/** Shows the notices that arrive by Android push or from the service worker. Returns its cleanup. */
export function listenForLiveNotices(): () => void {
  const onNotice = (event: Event) => showLiveNotice((event as CustomEvent<LiveNotice>).detail)
  const onMessage = ({ data }: MessageEvent) => {
    const message = workerMessageSchema.safeParse(data)
    if (message.success) showLiveNotice(message.data)
  }
  window.addEventListener(playNoticeEvent, onNotice)
  navigator.serviceWorker?.addEventListener('message', onMessage)
  return () => {
    window.removeEventListener(playNoticeEvent, onNotice)
    navigator.serviceWorker?.removeEventListener('message', onMessage)
  }
}
