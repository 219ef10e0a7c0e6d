import { useQuery } from '@tanstack/react-query'
import { settings } from '@/core/settings'
import { trackEvent } from '@/core/telemetry/telemetry'
import { copyText, shareContent } from '@/ui/device/share'
import { showToast } from '@/ui/toast/toast'
import { duelCodeQuery } from '../data/duelQueries'

/** Provides the student's own duel code, with which friends can challenge them. Both actions wait for the code. */
export function useDuelCode() {
  const { data } = useQuery(duelCodeQuery)

  async function copy() {
    if (!data) return
    trackEvent('duel_code_copy')
    if (await copyText(data.code)) showToast.success('کدت کپی شد', { id: 'duel-code-copied' })
  }

  async function share() {
    if (!data) return
    trackEvent('duel_code_share')
    const result = await shareContent({
      title: 'بیا دوئل! ⚔️',
      text: `بیا تو ولمور دوئل کنیم ⚔️ ۹ سؤال از کتاب خودمون، نوبتی. کد دوئل من: ${data.code}`,
      url: data.link || `${settings.webAddress}/#/study/duels`,
      dialogTitle: 'لینک دوئل رو بفرست',
    })
    if (result === 'copied') {
      showToast.success('لینک دوئل کپی شد؛ برای دوستت بفرستش', { id: 'duel-link-copied' })
    }
  }

  return { code: data?.code ?? null, ready: data !== undefined, copy, share }
}
