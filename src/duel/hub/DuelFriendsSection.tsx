import { useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { AvatarPortrait } from '@/avatar/scene/AvatarPortrait'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { Button } from '@/ui/controls/Button'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { CompetitionGlyph } from '@/ui/marks/CompetitionGlyph'
import { duelFriendsQuery } from '../data/duelQueries'
import type { DuelFriend } from '../data/duelRecords'
import { readDuelFriendsSeen, writeDuelFriendsSeen } from '../data/friendsSeen'
import { openDuelPage } from '../data/openDuels'

interface FriendActions {
  canStart: boolean
  onDuel: (friend: DuelFriend) => void
}

const mostPlaceholders = 3

export function DuelFriendsSection(actions: FriendActions) {
  const { data: friends, isLoading } = useQuery(duelFriendsQuery)
  useEffect(() => {
    if (friends) writeDuelFriendsSeen(friends.length)
  }, [friends])

  if (!friends) {
    const expected = Math.min(mostPlaceholders, readDuelFriendsSeen() ?? 1)
    if (!isLoading || expected === 0) return null
    return (
      <FriendList title="دوستات">
        {Array.from({ length: expected }, (_, place) => (
          <Skeleton key={place} rounded="lg" className="h-17" />
        ))}
      </FriendList>
    )
  }
  if (friends.length === 0) return null
  return (
    <FriendList title={`دوستات (${toPersianDigits(friends.length)})`}>
      {friends.map(friend => (
        <DuelFriendRow key={friend.ref} friend={friend} {...actions} />
      ))}
    </FriendList>
  )
}

const FriendList = ({ title, children }: { title: string; children: React.ReactNode }) => (
  <section className="flex flex-col gap-2">
    <h2 className="px-1 font-black text-[14px] text-ink">{title}</h2>
    {children}
  </section>
)

function DuelFriendRow({ friend, canStart, onDuel }: FriendActions & { friend: DuelFriend }) {
  const { firstName, avatar, activeDuelId } = friend
  return (
    <div className="flex h-17 items-center gap-3 rounded-vm-lg bg-surf px-3 shadow-vm-card">
      <AvatarPortrait config={avatar} size={44} animated={false} className="rounded-full" />
      <div className="min-w-0 flex-1">
        <p className="truncate font-extrabold text-[14px] text-ink">{firstName}</p>
        <p className="truncate text-[11.5px] text-mut">
          {activeDuelId ? 'یه دوئل نیمه‌تموم با هم دارید' : 'بدون کد، مستقیم دعوتش کن'}
        </p>
      </div>
      {activeDuelId ? (
        <Button
          size="sm"
          variant="secondary"
          aria-label={`ادامه با ${firstName}`}
          onClick={() => {
            trackEvent('duel_friend_open')
            openDuelPage(activeDuelId)
          }}
        >
          ادامه
        </Button>
      ) : (
        <Button
          size="sm"
          variant="tonal"
          aria-label={`دوئل با ${firstName}`}
          icon={<CompetitionGlyph name="duel" size={15} />}
          disabled={!canStart}
          onClick={() => onDuel(friend)}
        >
          دوئل
        </Button>
      )}
    </div>
  )
}
