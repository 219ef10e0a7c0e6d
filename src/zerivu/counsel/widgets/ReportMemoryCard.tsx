/*
 * Shows what was kept from a report card, the strong points beside the weak ones, with a button
 * that leads to the memory. The card and its halves hold no state: they draw what `memory`
 * contains and leave the one action to the caller. The `weak` list feeds both its own half and the
 * sentence in the footer, so the two name the same things. When it is empty, the half shows its
 * fallback text and the footer turns to a general sentence.
 */
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { ReportMemory } from '../counselCardRecords'

/**
 * Used both as the accessible name of the section and as the small line above the heading, so the
 * two can't drift apart.
 */
const label = 'تو حافظهٔ dazo ثبت شد'

interface ReportMemoryCardProps {
  /**
   * Without an `exam` the line that names it is left out, and the rest of the card stays the same.
   */
  memory: ReportMemory
  onOpenMemory: () => void
}

/** Tells what the counsellor keeps of a report card. */
export const ReportMemoryCard = ({ memory: { strong, weak, exam }, onOpenMemory }: ReportMemoryCardProps) => (
  <section aria-label={label} className="flex flex-col gap-3.5 rounded-vm-xl bg-surf p-4 inset-ring inset-ring-line">
    <header data-stagger className="flex items-center gap-3">
      <span className="grid size-10 shrink-0 place-items-center rounded-vm-md bg-violet-quiet text-violet">
        <Icon name="brain" size={20} />
      </span>
      <div className="min-w-0">
        <p className="text-[11.5px] text-faint">{label}</p>
        <h3 className="font-black text-[15px] text-ink leading-6">یادم موند</h3>
        {exam && <p className="truncate text-[12px] text-mut">از کارنامهٔ {exam}</p>}
      </div>
    </header>
    <div data-stagger className="grid grid-cols-2 gap-2.5">
      <ReportMemorySide tone="strong" title="قوی‌ترین‌ها" icon="check" labels={strong} empty="هنوز معلوم نیست" />
      <ReportMemorySide tone="weak" title="جای کار داره" icon="target" labels={weak} empty="چیزی نیست 👌" />
    </div>
    <footer data-stagger className="flex items-center gap-2 text-[12px] text-mut leading-5">
      <Icon name="cal" size={14} className="shrink-0 text-faint" />
      <p className="min-w-0 flex-1">
        {weak.length > 0
          ? `برنامه‌های بعدی به ${weak.join(' و ')} وقت بیشتر و بهترین ساعتت رو می‌دن.`
          : 'برنامه‌های بعدی با همین‌ها چیده می‌شن.'}
      </p>
      <button
        type="button"
        onClick={onOpenMemory}
        className="-my-2 flex min-h-11 shrink-0 items-center gap-1 font-extrabold text-[12.5px] text-brand-text"
      >
        حافظه
        <Icon name="fwd" size={14} strokeWidth={2.4} />
      </button>
    </footer>
  </section>
)

/**
 * `tone` decides only the colours. Title, icon, labels and fallback come separately, so whoever
 * renders a half has to pass ones that match its tone.
 */
interface ReportMemorySideProps {
  tone: 'strong' | 'weak'
  title: string
  icon: IconName
  /**
   * Each label is also its React key, so labels have to be distinct within a half.
   */
  labels: readonly string[]
  /** Shown when there are no labels. */
  empty: string
}

/**
 * Swaps the whole row of chips for the `empty` text when there are no labels, so a half isn't left
 * with a bare heading. Two weak labels give two chips here, while the footer joins the same two
 * with " و ".
 */
function ReportMemorySide({ tone, title, icon, labels, empty }: ReportMemorySideProps) {
  const isStrong = tone === 'strong'
  return (
    <div className={mergeClassNames('rounded-vm-lg p-3', isStrong ? 'bg-brand-quiet' : 'bg-ember-quiet')}>
      <p
        className={mergeClassNames(
          'flex items-center gap-1.5 font-extrabold text-[12px]',
          isStrong ? 'text-brand-text' : 'text-ember-text',
        )}
      >
        <Icon name={icon} size={13} strokeWidth={2.6} />
        {title}
      </p>
      {labels.length > 0 ? (
        <p className="mt-2 flex flex-wrap gap-1.5">
          {labels.map(text => (
            <span key={text} className="rounded-full bg-surf px-2.5 py-1 font-bold text-[12px] text-ink">
              {text}
            </span>
          ))}
        </p>
      ) : (
        <p className="mt-2 text-[12px] text-mut">{empty}</p>
      )}
    </div>
  )
}
