/*
 * Draws a button that leads to one place in the app, with an icon, a title and a line of text. The
 * target selects a fixed entry from a table, and the line can be replaced by a reason passed in.
 * The click is left to the caller, so the widget itself doesn't know how a place is opened.
 */
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { IconTile } from '@/ui/marks/IconTile'
import { palettes } from '@/ui/theme/tokens'
import type { TutorPlace } from '../../entry/tutorProps'

/**
 * Typed by the full set of targets, so adding a target without an entry here fails the type check
 * instead of failing when the row is drawn.
 */
const places: Record<TutorPlace['target'], { icon: IconName; title: string; line: string }> = {
  timer: { icon: 'timer', title: 'تایمر تمرکز', line: 'یه دور تمرکز شروع کن' },
  focus: { icon: 'target', title: 'حالت تمرکز', line: 'تمام‌صفحه، بی‌حواس‌پرتی' },
  planner: { icon: 'cal', title: 'برنامهٔ الانت', line: 'ببین الان تو «برنامه»ت چی داری' },
  exam: { icon: 'exam', title: 'آزمون آزمایشی‌ات', line: 'بودجه و روزهای مونده' },
  room: { icon: 'users', title: 'اتاق مطالعه', line: 'با بقیه درس بخون' },
  duels: { icon: 'duel', title: 'دوئل', line: 'یه آزمونک با دوستت' },
  memory: { icon: 'brain', title: 'حافظهٔ dazo', line: 'ببین dazo چی ازت می‌دونه' },
  library: { icon: 'book', title: 'کتابخونه', line: 'کتابت رو پیدا کن' },
}

interface CounselPlaceWidgetProps {
  target: TutorPlace['target']
  /**
   * Takes the place of the fixed line unless it is missing or empty. For the planner it is
   * ignored, and the fixed line always shows.
   */
  why?: string
  onOpen: () => void
}

/** Leads to a place of the app. */
export function CounselPlaceWidget({ target, why, onOpen }: CounselPlaceWidgetProps) {
  // Has no fallback: a target outside the table would throw here.
  const { icon, title, line } = places[target]
  // Reads the dark palette directly, so the tile's colour doesn't follow the current theme, unlike
  // what the class names may do.
  const { brand } = palettes.dark
  return (
    <button
      type="button"
      onClick={onOpen}
      className="press-98 flex w-full items-center gap-3 rounded-vm-xl bg-surf p-3 text-start inset-ring inset-ring-line"
    >
      <IconTile color={brand} size={44}>
        <Icon name={icon} size={20} className="text-brand-text" />
      </IconTile>
      <span className="min-w-0 flex-1">
        <b className="block truncate font-extrabold text-[14px] text-ink">{title}</b>
        <span className="block truncate text-[12px] text-faint">{(target !== 'planner' && why) || line}</span>
      </span>
      <Icon name="chev" size={14} strokeWidth={2.4} className="shrink-0 rotate-90 text-faint" />
    </button>
  )
}
