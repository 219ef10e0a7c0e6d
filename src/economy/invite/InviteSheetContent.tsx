/*
 * Lays out the invite sheet: the offer, the code and link to copy or share, the steps, the rules
 * and the student's own results. The invite query and the install store are read separately and
 * meet in `inviteShareMessage`, whose text and link feed both the code card and the share button.
 * Until the query has data, those controls are disabled and show placeholders.
 */
import { type MouseEvent, useEffect, useState } from 'react'
import { getInstallStore, type InstallStore } from '@/core/android/platform'
import { useLoadState } from '@/core/api/useLoadState'
import { afterDrawerBack, closeTopDrawer } from '@/core/history/drawerHistory'
import { openPath } from '@/core/history/router'
import { trackEvent } from '@/core/telemetry/telemetry'
import { Button } from '@/ui/controls/Button'
import { RetryButton } from '@/ui/controls/RetryButton'
import { copyText, shareViaWeb } from '@/ui/device/share'
import { Icon } from '@/ui/icons/Icon'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { ListNote } from '@/ui/surfaces/ListNote'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { showToast } from '@/ui/toast/toast'
import { useInviteQuery } from '../inviteQuery'
import { SheetSection } from '../sheets/SheetSection'
import { InviteCodeCard, type InviteCopy } from './InviteCodeCard'
import { InviteHero } from './InviteHero'
import { InviteHowItWorks } from './InviteHowItWorks'
import { InvitePendingNote, InviteStatsCard } from './InviteStats'
import { type InviteShareMessage, inviteShareMessage } from './inviteTexts'

const rulesPath = '/legal/terms#invite'
const copiedMarkMs = 1800

export function InviteSheetContent() {
  const query = useInviteQuery()
  const info = query.data
  // Null both before the answer is in and for an app without a store, so the link wording is the
  // starting point and the store wording may replace it.
  const store = useInstallStore()
  const message = info && inviteShareMessage(info, store)
  const load = useLoadState(query)
  // Takes the link's place in the card while there is no message.
  const missingLink = load === 'offline' ? 'لینک دعوت الان در دسترس نیست' : 'در حال ساختن لینک…'

  // The mark is an object, so that copying the same thing again restarts its timer.
  const [copied, setCopied] = useState<{ which: InviteCopy } | null>(null)
  // The cleanup drops the older timer. If something is copied at 0 ms and again at 1000 ms, the
  // mark stays until 2800 ms instead of vanishing at 1800 ms.
  useEffect(() => {
    if (!copied) return
    const timer = setTimeout(() => setCopied(null), copiedMarkMs)
    return () => clearTimeout(timer)
  }, [copied])

  async function copy(which: InviteCopy) {
    if (!info || !message) return
    // For a store install `message.link` is the store's page, which lacks the code, so the code
    // has to be copied or shared as well. The mark is set only after the copy has succeeded.
    if (await copyText(which === 'code' ? info.code : message.link)) setCopied({ which })
    else showToast.error('کپی نشد', { description: 'دستی انتخابش کن' })
  }

  return (
    <ScrollColumn className="gap-5 px-4.5">
      <InviteHero />
      <div className="flex flex-col gap-3">
        <InviteCodeCard
          code={info?.code ?? '······'}
          link={message?.link ?? missingLink}
          copied={copied?.which ?? null}
          onCopy={copy}
          disabled={!info}
        />
        <Button
          size="lg"
          block
          icon={<Icon name="share" size={19} strokeWidth={2.3} />}
          disabled={!message}
          onClick={() => message && share(message)}
        >
          {store ? 'فرستادن کد دعوت' : 'فرستادن لینک دعوت'}
        </Button>
      </div>
      <InviteHowItWorks store={store !== null} />
      <a
        href={rulesPath}
        onClick={openRules}
        className="-my-3 flex items-center gap-1.5 self-center p-2 font-bold text-[12.5px] text-mut"
      >
        <Icon name="doc" size={15} />
        قوانین دعوت
      </a>
      <SheetSection title="دعوت‌های تو">
        {info && (
          <>
            <InviteStatsCard
              joined={info.stats.verified}
              earned={info.stats.velmor_earned}
              gift={info.inviter_velmor}
            />
            <InvitePendingNote pending={info.stats.pending} questions={info.activation_questions} />
          </>
        )}
        {load === 'loading' && <Skeleton rounded="lg" className="h-17" />}
        {load === 'offline' && (
          <ListNote action={<RetryButton onRetry={query.refetch} />}>دعوت‌هات الان نیومد.</ListNote>
        )}
      </SheetSection>
    </ScrollColumn>
  )
}

function useInstallStore() {
  const [store, setStore] = useState<InstallStore | null>(null)
  // `void` keeps the promise from being returned, as React would take it for a cleanup function.
  useEffect(() => void getInstallStore().then(setStore), [])
  return store
}

/**
 * Sharing may end in a copy to the clipboard instead. Such a copy is tracked as one and gets a
 * toast, because the student still has to paste the message somewhere; other results except a
 * failure are tracked as a share.
 */
async function share({ text, url }: InviteShareMessage) {
  const result = await shareViaWeb({ title: 'ولمور', text, url })
  if (result === 'failed') return showToast.error('فرستاده نشد', { description: 'لینک رو کپی کن' })
  trackEvent(result === 'copied' ? 'invite_copy' : 'invite_share')
  if (result === 'copied') showToast.success('پیام دعوت کپی شد', { description: 'برای دوستت بفرستش' })
}

/** The sheet's history entry has to go first, or its step back would undo the navigation. */
function openRules(event: MouseEvent) {
  // Without this the browser would follow the `href` itself and load the page anew.
  event.preventDefault()
  closeTopDrawer()
  // The zero timeout runs the navigation in a task of its own, after this callback has returned.
  // `setTimeout` hands `rulesPath` on to `openPath`.
  afterDrawerBack(() => setTimeout(openPath, 0, rulesPath))
}
