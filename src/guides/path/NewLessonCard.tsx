import { RewardChip } from '@/economy/widgets/RewardChip'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { Badge } from '@/ui/surfaces/Badge'
import { Card } from '@/ui/surfaces/Card'
import type { LearnLesson } from '../learnLessons'

interface NewLessonCardProps {
  lesson: LearnLesson
  reward?: number
  onGo: () => void
  onClose: () => void
}

/** Offers a lesson that was added after the student completed the learning path. */
export function NewLessonCard({ lesson, reward, onGo, onClose }: NewLessonCardProps) {
  return (
    <Card tone="brand" pad="lg" className="flex gap-3">
      <span className="grid size-11 shrink-0 place-items-center rounded-vm-lg bg-brand-quiet text-brand-text">
        <Icon name={lesson.icon} size={22} />
      </span>
      <div className="min-w-0 flex-1">
        <h2 className="flex items-center gap-2">
          <Badge tone="brand">تازه</Badge>
          <span className="truncate font-black text-[15px] text-ink">{lesson.title}</span>
        </h2>
        <p className="mt-1 text-[12.5px] text-mut leading-[1.8]">{lesson.body}</p>
        <div className="mt-3 flex items-center gap-2.5">
          <Button size="sm" onClick={onGo} trailing={<Icon name="fwd" size={14} strokeWidth={2.6} />}>
            {lesson.cta}
          </Button>
          {reward && <RewardChip amount={reward} />}
        </div>
      </div>
      <button
        type="button"
        aria-label="نشونم نده"
        onClick={onClose}
        className="relative -mt-1 -me-1 grid size-8 shrink-0 place-items-center rounded-vm-sm text-faint after:absolute after:-inset-1.5 active:bg-hover"
      >
        <Icon name="x" size={16} strokeWidth={2.4} />
      </button>
    </Card>
  )
}
