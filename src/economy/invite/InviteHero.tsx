/*
 * Pictures the invitation as two avatar tiles joined by a dashed line, the student's own on one
 * side and a changing friend on the other, with a sentence on the rewards below. Both amounts come
 * from the economy settings and feed the tiles as well as the text. The picture row is hidden from
 * screen readers, so the text has to carry the whole offer by itself.
 */
import type { ReactNode } from 'react'
import { useCurrentAvatar } from '@/avatar/data/AvatarContext'
import { AvatarPortrait } from '@/avatar/scene/AvatarPortrait'
import { toPersianDigits } from '@/core/format/persian'
import { Card } from '@/ui/surfaces/Card'
import { signedAmount } from '../balanceChange'
import { useEconomyConfig } from '../economyConfig'
import { VelmorVessel } from '../widgets/VelmorVessel'
import { InviteFriendCarousel } from './InviteFriendCarousel'

export function InviteHero() {
  // The rewards are set separately. With 20 and 20 the sentence names one amount for each of the
  // two; with 20 and 10 it says who gets which. The tiles show their own amount in both cases.
  const { inviter_velmor: mine, invitee_velmor: theirs } = useEconomyConfig().invite
  const avatar = useCurrentAvatar()
  return (
    <Card tone="brand" pad="lg" className="text-center">
      <div aria-hidden className="mx-auto flex max-w-72 items-start">
        <InviteAvatarTile who="تو" reward={mine}>
          <AvatarPortrait config={avatar} size={76} />
        </InviteAvatarTile>
        <InviteConnector />
        <InviteAvatarTile who="دوستت" reward={theirs}>
          <InviteFriendCarousel />
        </InviteAvatarTile>
      </div>
      <p className="mt-3 font-black text-[18px] text-ink">با هم بخونید، هر دو ولمور بگیرید</p>
      <p className="mt-1 text-[12.5px] text-mut leading-6">
        {mine === theirs ? (
          <>
            دوستت با لینک تو بیاد، هر کدومتون <Reward velmor={mine} />
          </>
        ) : (
          <>
            دوستت با لینک تو بیاد، تو <Reward velmor={mine} /> و دوستت <Reward velmor={theirs} />
          </>
        )}{' '}
        هدیه می‌گیرید
      </p>
    </Card>
  )
}

const Reward = ({ velmor }: { velmor: number }) => <b className="text-brand-text">{toPersianDigits(velmor)} ولمور</b>

/**
 * `children` has to fit the clipped square. Being `relative` and `isolate`, the square is what the
 * carousel's absolute layers are placed against, and it keeps their z-indexes from competing with
 * the amount's pill, which overlaps its lower edge.
 */
function InviteAvatarTile({ who, reward, children }: { who: string; reward: number; children: ReactNode }) {
  return (
    <div className="flex flex-col items-center">
      <div className="relative isolate size-19 overflow-hidden rounded-vm-xl ring-2 ring-brand-mark/50">{children}</div>
      <span
        dir="ltr"
        className="relative -mt-2.5 h-5 rounded-full bg-grad-brand px-2 font-black text-[12px] text-on-brand leading-5.5"
      >
        {signedAmount(reward)}
      </span>
      <span className="mt-1 font-extrabold text-[12.5px] text-ink">{who}</span>
    </div>
  )
}

/**
 * The vessel is a fixed picture, full at 100 of 100, and has nothing to do with the student's
 * balance. The circle's own background covers the dashed line that runs behind it.
 */
function InviteConnector() {
  return (
    <div className="relative grid h-19 flex-1 place-items-center">
      <span className="absolute inset-x-2 top-1/2 border-brand-mark/50 border-t-2 border-dashed" />
      <span className="relative grid size-13.5 place-items-center rounded-full bg-raised inset-ring inset-ring-brand-mark/40">
        <VelmorVessel free={100} freeCap={100} reserve={0} width={22} single />
      </span>
    </div>
  )
}
