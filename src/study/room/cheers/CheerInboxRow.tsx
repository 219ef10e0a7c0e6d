/*
 * Polls the student's cheer inbox while the screen is seen and turns its unseen items into one
 * button of faces, text and badges. The query cache holds the shared state: the polling query and
 * the seen-mutation write to the same key, and the row is drawn or left out by what
 * listCheerSenders finds there. A press marks the cached inbox first, then tells the server and
 * takes over its answer.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { AvatarPortrait } from '@/avatar/scene/AvatarPortrait'
import { failsAtOnce } from '@/core/api/failsAtOnce'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useScreenSeen } from '@/ui/env/screenActive'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { type CheerInbox, fetchCheerInbox, markCheerInboxSeen, markInboxSeenLocally } from '../data/cheerInbox'
import { cheerInboxQueryKey } from '../data/invalidateRoomCheers'
import { CheerStack } from './CheerStack'
import { listCheerSenders } from './cheerSenders'

interface CheerInboxRowProps {
  onOpenRoom?: () => void
  /** Adds room above the row, where its card shows something over it. */
  flush?: boolean
}

/** Says who has cheered the student since they last looked. Without news it draws nothing. */
export function CheerInboxRow({ onOpenRoom, flush = false }: CheerInboxRowProps) {
  const isSeen = useScreenSeen()
  // Off screen, both enabled and refetchInterval are false, so polling stops. On return, data
  // younger than 30 seconds is used without a new request.
  const { data } = useQuery({
    ...failsAtOnce,
    queryKey: cheerInboxQueryKey,
    queryFn: fetchCheerInbox,
    enabled: isSeen,
    refetchInterval: isSeen && 60_000,
    staleTime: 30_000,
    retry: false,
  })
  const markSeen = useMarkInboxSeen()
  const { senders, counts } = listCheerSenders(data)
  const [first, second] = senders
  // This covers a query without data too, since listCheerSenders gives an empty list for
  // undefined. The hooks stand above this return because React needs them to run on each render.
  if (!first) return null

  return (
    <button
      type="button"
      onClick={() => {
        markSeen()
        onOpenRoom?.()
      }}
      className={mergeClassNames('press-98 flex w-full items-center gap-2.5 text-start', flush && 'mt-3')}
    >
      <span className="flex shrink-0 items-center">
        {senders.slice(0, 3).map((sender, index) => (
          <CheerSenderFace key={sender.first_name} sender={sender} index={index} />
        ))}
      </span>
      <span className="min-w-0 flex-1">
        <span className="block truncate font-extrabold text-[13px] text-ink">
          {second ? `${toPersianDigits(senders.length)} نفر بهت انرژی دادن` : `${first.first_name} بهت انرژی داد`}
        </span>
        <span className="block truncate text-[11.5px] text-mut">
          {second ? 'با یه دور تمرکز جواب بده' : 'با یه دور تمرکز جوابش رو بده'}
        </span>
      </span>
      <CheerStack cheers={counts} max={2} tone="inline" ground="var(--vm-surf)" />
      <Icon name="chev" size={14} strokeWidth={2.4} className="shrink-0 rotate-90 text-faint" />
    </button>
  )
}

/**
 * Later faces slide under earlier ones: the z-index runs 3, 2, 1 for the three that the row draws
 * at most.
 */
function CheerSenderFace({ sender, index }: { sender: CheerInbox['items'][number]; index: number }) {
  return (
    <span
      className={mergeClassNames(
        'relative block rounded-full',
        index === 0 ? 'ring-2 ring-brand-mark' : '-ms-2 ring-2 ring-surf',
      )}
      style={{ zIndex: 3 - index }}
    >
      <AvatarPortrait config={sender.avatar} size={index === 0 ? 30 : 27} animated={false} className="rounded-full" />
    </span>
  )
}

/** The row disappears at once; the server hears of it afterwards. */
function useMarkInboxSeen() {
  const cache = useQueryClient()
  const { mutate } = useMutation({
    mutationFn: markCheerInboxSeen,
    networkMode: 'always',
    async onMutate() {
      trackEvent('cheer_inbox_seen')
      // A fetch that was under way would bring the row back.
      await cache.cancelQueries({ queryKey: cheerInboxQueryKey })
      // React Query waits for onMutate before it runs mutationFn, so the cache is marked before
      // the request leaves.
      cache.setQueryData(cheerInboxQueryKey, markInboxSeenLocally)
    },
    // The server's inbox replaces the local marking, so an item that it still calls unseen brings
    // the row back.
    onSuccess: inbox => cache.setQueryData(cheerInboxQueryKey, inbox),
  })
  return () => mutate()
}
