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
          className="flex min-w-0 flex-1 cursor-pointer flex-col items-center gap-1.5 rounded-vm-md py-1 holds-focus:outline-2 holds-focus:outline-brand-mark"
        >
          <input
            type="radio"
            name={group}
            checked={id === shownId}
            onChange={() => onPreview(id)}
            className="peer sr-only"
          />
          <span className="relative rounded-full transition-[opacity,scale] duration-200 peer-checked:outline-2 peer-checked:outline-brand-mark peer-checked:outline-offset-2 peer-not-checked:scale-90 peer-not-checked:opacity-72">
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
          <span className="line-clamp-2 text-center font-bold text-[11px] text-mut leading-4 peer-checked:text-ink">
            {label}
          </span>
        </label>
      ))}
    </div>
  )
}
