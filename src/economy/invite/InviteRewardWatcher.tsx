import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { latePart } from '@/core/launch/latePart'
import { trackEvent } from '@/core/telemetry/telemetry'
import { alreadyCounted, announceBalanceChange } from '../balanceChange'
import { fetchInviteNews, markInviteNewsSeen } from '../economyApi'
import { inviteNewsKey, inviteQuery } from '../inviteQuery'
import { type InviteRewardMoment, summarizeInviteNews } from './inviteNews'

const rewardSheet = latePart(() => import('./InviteRewardSheet'), 'use')

/** Celebrates the velmor that invited friends have earned the student. While not `active`, the news waits. */
export function InviteRewardWatcher({ active }: { active: boolean }) {
  const client = useQueryClient()
  const { data: news } = useQuery({
    queryKey: inviteNewsKey,
    queryFn: fetchInviteNews,
    staleTime: 60_000,
    retry: false,
    refetchOnWindowFocus: true,
  })
  const sheet = rewardSheet.usePart(Boolean(news?.items.length))
  const shownIds = useRef(new Set<string>())
  const [moment, setMoment] = useState<InviteRewardMoment | null>(null)

  useEffect(() => {
    // Nothing is reported as seen before the sheet's code is there to show it.
    if (!active || moment || !sheet) return
    const next = summarizeInviteNews(news)
    if (!next || next.ids.every(id => shownIds.current.has(id))) return
    for (const id of next.ids) shownIds.current.add(id)
    setMoment(next)
    trackEvent('invite_reward_shown')
    markInviteNewsSeen(next.ids).catch(() => {})
    notifyLocalChange('wallet')
    // The invite sheet's count of friends has changed too.
    void client.invalidateQueries({ queryKey: inviteQuery.queryKey, exact: true })
  }, [active, moment, news, sheet, client])

  function close() {
    setMoment(null)
    client.setQueryData(inviteNewsKey, { items: [] })
    if (!moment) return
    // The grant's own time is by the server's clock, so it can't be compared with when the pill got its balance.
    announceBalanceChange({ currency: 'velmor', delta: moment.velmor, reason: 'هدیهٔ دعوت', at: alreadyCounted })
  }
  return sheet && <sheet.InviteRewardSheet moment={moment} onClose={close} />
}
