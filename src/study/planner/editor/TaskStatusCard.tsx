import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { m } from '@/ui/motion/m'
import { useChangeCount } from '@/ui/motion/useChangeCount'
import type { StudyTask } from '../../data/records/tasks'
import { taskStatusStyles } from '../plannerChoices'
import { taskStatusOf } from './taskStatus'

export function TaskStatusCard({ task, today, saving }: { task: StudyTask; today: string; saving: boolean }) {
  const { status, title, line } = taskStatusOf(task, today)
  const style = taskStatusStyles[status]
  const hasChanged = useChangeCount(status) > 0
  return (
    <div className={mergeClassNames('flex items-center gap-3 rounded-vm-lg p-3 inset-ring', style.card)}>
      <m.span
        key={status}
        initial={hasChanged && { scale: 0.4, opacity: 0, rotate: -20 }}
        animate={{ scale: 1, opacity: 1, rotate: 0 }}
        transition={{ type: 'spring', stiffness: 520, damping: 24 }}
        className={mergeClassNames('grid size-10 shrink-0 place-items-center rounded-full inset-ring-2', style.mark)}
      >
        <Icon name={style.icon} size={19} strokeWidth={2.4} />
      </m.span>
      <div className="min-w-0 flex-1">
        <div className="flex items-center justify-between text-[10.5px] text-faint">
          وضعیت
          <output className="flex items-center gap-1">
            <Icon name={saving ? 'cloud' : 'check'} size={12} strokeWidth={2.4} />
            {saving ? 'در حال ذخیره' : 'ذخیره شد'}
          </output>
        </div>
        <p className="font-extrabold text-[14px] text-ink">{title}</p>
        <p className="text-[11.5px] text-mut">{line}</p>
      </div>
    </div>
  )
}
