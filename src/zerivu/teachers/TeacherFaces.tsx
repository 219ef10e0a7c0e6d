import { useId } from 'react'
import { coachAttr } from '@/ui/activity/coachTarget'
import { Icon } from '@/ui/icons/Icon'
import { TeacherAvatar } from './TeacherAvatar'
import type { Teacher } from './TeacherStage'

interface TeacherFacesProps {
  teachers: readonly Teacher[]
  shownId: string
  currentId: string | null
  onPreview: (id: string) => void
}

export function TeacherFaces({ teachers, shownId, currentId, onPreview }: TeacherFacesProps) {
  const group = useId()
  return (
    <div
      {...coachAttr('zerivu.teachers')}
      role="radiogroup"
      aria-label="معلم‌ها"
      className="flex justify-center gap-1 px-3 pt-4"
    >
      {teachers.map(({ id, label }) => (
        <label
          key={id}
          className="group flex min-w-0 flex-1 cursor-pointer flex-col items-center gap-1.5 rounded-vm-md py-1 has-focus-visible:outline-2 has-focus-visible:outline-brand-mark"
        >
          <input
            type="radio"
            name={group}
            checked={id === shownId}
            onChange={() => onPreview(id)}
            className="sr-only"
          />
          <span className="relative rounded-full transition-[opacity,scale] duration-200 group-has-checked:outline-2 group-has-checked:outline-brand-mark group-has-checked:outline-offset-2 group-not-has-checked:scale-90 group-not-has-checked:opacity-72">
            <TeacherAvatar id={id} size={52} crop="face" />
            {id === currentId && (
              <span
                role="img"
                aria-label="لحن الان"
                className="absolute -end-0.5 -bottom-0.5 grid size-4.5 place-items-center rounded-full bg-brand text-on-brand ring-2 ring-surf"
              >
                <Icon name="check" size={10} strokeWidth={3.4} />
              </span>
            )}
          </span>
          <span className="line-clamp-2 text-center font-bold text-[11px] text-mut leading-4 group-has-checked:text-ink">
            {label}
          </span>
        </label>
      ))}
    </div>
  )
}
