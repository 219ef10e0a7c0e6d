import type { ReactNode } from 'react'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { Card } from '@/ui/surfaces/Card'
import type { OpenSection } from '../../controls/BookTileGrid'

interface BookQuickActionsProps {
  onAsk: () => void
  onFocus: () => void
  onOpenSection: OpenSection
}

export function BookQuickActions({ onAsk, onFocus, onOpenSection }: BookQuickActionsProps) {
  return (
    <Card pad="none" className="flex divide-x divide-line py-3">
      <QuickActionButton label="بپرس" onClick={onAsk}>
        <span className="vm-float grid size-11 place-items-center rounded-full bg-grad-orb shadow-vm-brand">
          <SparkIcon size={22} />
        </span>
      </QuickActionButton>
      <QuickActionButton label="بنویس" onClick={() => onOpenSection('mine', 'note')}>
        <ActionSquare icon="pen" from="#FFD978" to="#F2A93B" />
      </QuickActionButton>
      <QuickActionButton label="تمرکز کن" onClick={onFocus}>
        <ActionSquare icon="timer" from="#FFB27A" to="#F2701F" />
      </QuickActionButton>
      <QuickActionButton label="آپلود کن" onClick={() => onOpenSection('mine', 'upload')}>
        <ActionSquare icon="upload" from="#A8D4FF" to="#4E9BEA" />
      </QuickActionButton>
    </Card>
  )
}

function QuickActionButton({ label, onClick, children }: { label: string; onClick: () => void; children: ReactNode }) {
  return (
    <div className="min-w-0 flex-1">
      <button type="button" onClick={onClick} className="press-94 flex w-full flex-col items-center gap-1.5">
        <span className="grid h-11 place-items-center text-on-brand">{children}</span>
        <span className="font-extrabold text-[12px] text-ink">{label}</span>
      </button>
    </div>
  )
}

function ActionSquare({ icon, from, to }: { icon: IconName; from: string; to: string }) {
  return (
    <span
      className="grid size-10.5 place-items-center rounded-[14px]"
      style={{
        background: `linear-gradient(145deg, ${from}, ${to})`,
        boxShadow: `inset 0 1px 0 rgb(255 255 255 / 45%), 0 8px 16px -9px ${to}`,
      }}
    >
      <Icon name={icon} />
    </span>
  )
}
