import { Icon } from '@/ui/icons/Icon'
import { setSubjectColor, subjectPalette, useSubjectColor } from '../../subjectColors'
import { EditorSection } from './EditorSection'

/** The colour belongs to the subject and not to the task, so it is saved at once, whatever becomes of the form. */
export function SubjectColorField({ title, bookLabel }: { title: string; bookLabel: string | null }) {
  const { subject, color } = useSubjectColor(title, bookLabel)
  if (!subject) return null

  const name = `رنگ ${subject.label}`
  const pick = (swatch: string) => void setSubjectColor(subject.key, swatch === subject.color ? null : swatch)
  return (
    <EditorSection
      icon="palette"
      title={name}
      note={`همهٔ کارهای ${subject.label} با این رنگ دیده می‌شن، تو «برنامه» و پیشنهادهای dazo.`}
      aside={color === subject.color ? undefined : { label: 'پیش‌فرض', onClick: () => pick(subject.color) }}
    >
      <div role="radiogroup" aria-label={name} className="grid grid-cols-6 justify-items-center gap-y-3 py-1">
        {subjectPalette.map(swatch => (
          <label key={swatch} className="relative grid size-8 place-items-center">
            <input
              type="radio"
              name="subject-color"
              aria-label={swatch}
              checked={swatch === color}
              onChange={() => pick(swatch)}
              className="absolute inset-0 size-full cursor-pointer appearance-none rounded-full outline-offset-2 checked:outline-2 checked:outline-ink"
              style={{ background: swatch }}
            />
            {swatch === color && (
              <Icon name="check" size={16} strokeWidth={3} color="#0b0f14" className="pointer-events-none relative" />
            )}
          </label>
        ))}
      </div>
    </EditorSection>
  )
}
