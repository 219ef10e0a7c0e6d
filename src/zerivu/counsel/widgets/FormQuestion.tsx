/*
 * Draws the parts of a form's body: a titled group, a question with its option chips, and the
 * badge of a question that must be answered. The question is controlled: chips are marked from
 * `picked` and a click only reports the option's id, so the parent has to store the change and
 * pass it back before a chip looks different.
 */
import type { ReactNode } from 'react'
import { FilterChip } from '@/ui/controls/FilterChip'

interface FormQuestionProps {
  question: string
  badge: ReactNode
  options: readonly { id: string; label: string }[]
  picked: readonly string[]
  onToggle: (option: string) => void
}

/**
 * The legend names the fieldset, so assistive technology announces the question and its badge
 * together with the chips.
 */
export const FormQuestion = ({ question, badge, options, picked, onToggle }: FormQuestionProps) => (
  <fieldset className="min-w-0">
    <legend className="mb-2 flex flex-wrap items-center gap-x-2 gap-y-1 font-bold text-[13px] text-ink leading-6">
      {question}
      {badge}
    </legend>
    <div className="flex flex-wrap gap-2">
      {options.map(({ id, label }) => (
        <FilterChip key={id} tone="brand" selected={picked.includes(id)} onClick={() => onToggle(id)}>
          {label}
        </FilterChip>
      ))}
    </div>
  </fieldset>
)

export const NeededBadge = () => (
  <span className="rounded-full bg-ember-quiet px-2 py-0.5 font-extrabold text-[10.5px] text-ember-text">لازم</span>
)

export const FormGroup = ({ title, children }: { title: string; children: ReactNode }) => (
  <div data-stagger className="flex flex-col gap-4">
    <h4 className="border-line border-b pb-1.5 font-black text-[13px] text-mut">{title}</h4>
    {children}
  </div>
)
