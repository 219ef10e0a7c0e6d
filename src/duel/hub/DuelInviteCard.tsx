import type { AvatarConfig } from '@/avatar/data/avatar'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { CompetitionBadge } from '@/ui/marks/CompetitionBadge'
import { Card } from '@/ui/surfaces/Card'
import type { DuelCodeOwner } from '../data/duelRecords'
import { DuelCodeBoxes } from '../entry/DuelCodeBoxes'
import { useDuelCode } from '../entry/useDuelCode'
import { DuelBand } from '../shared/DuelBand'
import { SideAvatar } from '../shared/SideAvatar'
import { DuelCodeEntry } from './DuelCodeEntry'

interface DuelInviteCardProps {
  avatar: AvatarConfig | null
  /** Called with the student whose code was typed. */
  onFound: (owner: DuelCodeOwner) => void
}

/** Invites a friend with the student's duel code or link, or finds one by theirs. */
export function DuelInviteCard({ avatar, onFound }: DuelInviteCardProps) {
  const { code, ready, copy, share } = useDuelCode()
  return (
    <Card pad="lg" className="relative flex flex-col gap-4 overflow-clip">
      <DuelBand height={104} />
      <div aria-hidden className="relative flex items-center justify-center gap-4">
        {avatar ? (
          <SideAvatar config={avatar} size={42} side="me" />
        ) : (
          <span className="size-12 rounded-full bg-raised inset-ring inset-ring-line-strong" />
        )}
        <CompetitionBadge name="duel" size={56} />
        <span className="grid size-12 place-items-center rounded-full border-2 border-ember border-dashed font-black text-[20px] text-ember-text">
          ؟
        </span>
      </div>
      <div className="relative text-center">
        <h2 className="font-black text-[17px] text-ink">دوستت رو به دوئل دعوت کن</h2>
        <p className="text-[12.5px] text-mut">کدت رو بهش بده، یا لینکش رو براش بفرست</p>
      </div>
      <div className="relative flex flex-col gap-3.5">
        <DuelCodeBoxes code={code} onCopy={copy} />
        <Button size="lg" block icon={<Icon name="share" size={19} />} disabled={!ready} onClick={share}>
          لینک دوئل رو بفرست
        </Button>
      </div>
      <hr className="border-line" />
      <DuelCodeEntry onFound={onFound} />
    </Card>
  )
}
