import type { CSSProperties } from 'react'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { StudyContext } from '../entry/studyContext'
import { personaOf } from './personas'
import { TeacherAvatar } from './TeacherAvatar'
import css from './teachers.module.css'

export type Teacher = StudyContext['teachers'][number]

interface TeacherStageProps {
  teachers: readonly Teacher[]
  shown: Teacher
  isCurrent: boolean
  samples: boolean
}

/** The teacher that the student is looking at. */
export function TeacherStage({ teachers, shown, isCurrent, samples }: TeacherStageProps) {
  const sample = sampleText(shown.sample) || shown.hint
  return (
    <div
      aria-live="polite"
      style={{ '--tone': personaOf(shown.id).tone } as CSSProperties}
      className="mx-4.5 flex flex-col items-center rounded-vm-xl bg-[linear-gradient(rgb(var(--tone)/22%),rgb(var(--tone)/7%))] px-4 pt-5 pb-3.5 text-center transition-colors"
    >
      {/* All of them are there from the start, so that a change never waits for a picture. */}
      <span className="grid">
        {teachers.map(({ id }) => (
          <span
            key={id}
            className={mergeClassNames(
              'col-start-1 row-start-1 transition-[opacity,scale] duration-200',
              id !== shown.id && 'scale-90 opacity-0',
            )}
          >
            <TeacherAvatar id={id} size={96} />
          </span>
        ))}
      </span>
      <div key={shown.id} className={mergeClassNames('flex w-full flex-col items-center gap-1 pt-2.5', css.words)}>
        <p className="flex items-center gap-2 font-black text-[16px] text-ink">
          {shown.label}
          {isCurrent && (
            <span className="flex items-center gap-1 rounded-full bg-[rgb(var(--tone)/24%)] px-2 py-0.5 font-extrabold text-[11px]">
              <Icon name="check" size={11} strokeWidth={3} />
              الان همینه
            </span>
          )}
        </p>
        {shown.hint && <p className="text-[12.5px] text-mut">{shown.hint}</p>}
        {samples && sample && (
          // The height of two lines stays, so that the sheet doesn't jump from one teacher to the next.
          <p className="mt-1 line-clamp-2 min-h-10 text-[12.5px] text-ink leading-5">{sample}</p>
        )}
      </div>
    </div>
  )
}

/** The sample may come in quotation marks. */
export function sampleText(sample: string) {
  const text = sample.trim()
  return text.startsWith('«') && text.endsWith('»') ? text.slice(1, -1).trim() : text
}
