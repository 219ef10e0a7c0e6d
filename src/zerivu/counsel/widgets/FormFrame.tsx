/*
 * Draws the two shells of a counsellor form: an open one that frames whatever controls are passed
 * as children, and a closed one that keeps only a title and the chosen labels as plain text.
 * Neither holds state or handles input, so the caller decides which of the two to render. The
 * closed shell keys its chips by label and position together, so repeated labels still get
 * distinct keys, and it drops the chip row when there are no labels.
 */
import type { ReactNode } from 'react'
import { Icon } from '@/ui/icons/Icon'
import { CounselCalendarArt } from '../CounselCalendarArt'

interface FormFrameProps {
  /**
   * Names the section for screen readers and isn't drawn; the other three strings are the visible
   * lines of the header.
   */
  label: string
  kicker: string
  title: string
  line: string
  children: ReactNode
}

/** A form of the counsellor that waits for its answers. */
export const FormFrame = ({ label, kicker, title, line, children }: FormFrameProps) => (
  <section aria-label={label} className="flex flex-col gap-5 rounded-vm-xl bg-surf p-4 inset-ring inset-ring-ember/25">
    <header data-stagger className="flex items-start gap-3">
      <CounselCalendarArt size={40} />
      <div className="min-w-0">
        <p className="font-extrabold text-[11.5px] text-ember-text">{kicker}</p>
        <h3 className="font-black text-[15px] text-ink leading-6">{title}</h3>
        <p className="mt-0.5 text-[12px] text-mut leading-5">{line}</p>
      </div>
    </header>
    {children}
  </section>
)

/** What remains of a form that was sent, or that belongs to an older message. */
export const ClosedForm = ({ title, labels }: { title: string; labels: readonly string[] }) => (
  <section className="flex flex-col gap-2.5 rounded-vm-lg bg-surf p-3.5 inset-ring inset-ring-line">
    <p className="flex items-center gap-2 font-bold text-[12.5px] text-mut">
      <Icon name="check" size={14} strokeWidth={3} className="shrink-0 text-brand-text" />
      {title}
    </p>
    {labels.length > 0 && (
      <p className="flex flex-wrap gap-1.5">
        {labels.map((label, place) => (
          <span key={`${label} ${place}`} className="rounded-full bg-ink/5 px-2.5 py-1 text-[11.5px] text-mut">
            {label}
          </span>
        ))}
      </p>
    )}
  </section>
)
