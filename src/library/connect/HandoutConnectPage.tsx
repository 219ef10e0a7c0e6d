/*
 * Holds the page on which a student connects a handout to their account. The outer component takes
 * the handout's title from the address or the window's storage, and the guard then decides whether
 * the inner screen is shown. That screen loads the tokens and passes one reload function to both
 * cards, so making and revoking a token each refresh the same list.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { RequireSignIn } from '@/auth/session/guards'
import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { Icon } from '@/ui/icons/Icon'
import { Card } from '@/ui/surfaces/Card'
import { ConnectCard } from './ConnectCard'
import { ConnectedHandouts } from './ConnectedHandouts'
import { takeHandoutLabel } from './editorWindow'
import { listHandoutAiTokens } from './handoutAiApi'

/**
 * The title is read by the state's initialiser and kept for as long as the page is mounted, even
 * if the address changes.
 */
export function HandoutConnectPage() {
  // This runs before the guard can leave the page for sign-in.
  const [label] = useState(takeHandoutLabel)
  return (
    <RequireSignIn>
      <HandoutConnectScreen label={label} />
    </RequireSignIn>
  )
}

/**
 * A staleTime of 0 asks for the list again at each mount, and the network mode sends the request
 * even when the browser reports that it is offline.
 */
function HandoutConnectScreen({ label }: { label: string }) {
  // The flag hides only the card that makes new tokens. The list stays, so existing connections
  // can still be cut.
  const isAvailable = useFeatureFlag('handout_ai')
  // A reload that fails keeps the last list. If it vanished, the student would think that its tokens no longer work.
  const { data, refetch } = useQuery({
    queryKey: ['handout-ai', 'tokens'],
    queryFn: listHandoutAiTokens,
    staleTime: 0,
    networkMode: 'always',
  })
  const reload = () => void refetch()
  return (
    <main dir="rtl" className="h-full overflow-y-auto px-4.5 pt-[calc(32px+var(--study-safe-area-top))] pb-8">
      <div className="mx-auto flex max-w-110 flex-col gap-4">
        <header className="flex flex-col items-center gap-2 text-center">
          <span className="mb-1 grid size-14 place-items-center rounded-vm-lg bg-grad-brand text-on-brand shadow-vm-brand">
            <Icon name="link" size={26} />
          </span>
          <h1 className="font-black text-[20px] text-ink">وصل کردن جزوه به dazo</h1>
          <p className="wrap-anywhere text-[13.5px] text-mut leading-[1.9]">
            جزوهٔ «<bdi className="font-extrabold text-ink">{label}</bdi>» می‌خواهد با حساب تو از dazo کمک بگیرد.
          </p>
        </header>
        {isAvailable ? (
          <ConnectCard label={label} onConnected={reload} />
        ) : (
          <Card className="text-center text-[13.5px] text-mut">«dazo در جزوه» فعلاً در دسترس نیست.</Card>
        )}
        {data && data.tokens.length > 0 && <ConnectedHandouts tokens={data.tokens} onChange={reload} />}
      </div>
    </main>
  )
}
