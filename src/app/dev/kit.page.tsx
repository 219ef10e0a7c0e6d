/*
 * Shows the groups of the kit in one theme or in dark and light next to each other. The groups
 * array drives both the navigation links and the sections, so a new entry appears in both. A panel
 * gets its theme from a class name and from inline variables, which lets two themes live on one
 * page. The theme store still holds a single theme, used when one panel is shown and for what
 * opens over the page. Next to each other, a group is mounted twice, and its two copies keep
 * separate state.
 */
import { type ComponentType, type CSSProperties, useState } from 'react'
import { SegmentedControl } from '@/ui/controls/SegmentedControl'
import { buildStudyTheme, studyThemeVars } from '@/ui/theme/studyTheme'
import { useThemeStore } from '@/ui/theme/themeStore'
import { widthBreakpoints } from '@/ui/theme/tokens'
import { Buttons } from './kit/Buttons'
import { Choices } from './kit/Choices'
import { Icons } from './kit/Icons'
import { Indicators } from './kit/Indicators'
import { Marks } from './kit/Marks'
import { Sheets } from './kit/Sheets'
import { Surfaces } from './kit/Surfaces'
import { Toasts } from './kit/Toasts'

/**
 * An id is the section's anchor as well as its key, and the Buttons group links to '#buttons'
 * itself, so renaming an id means changing such links too.
 */
const groups: { id: string; title: string; Group: ComponentType; opensOverPage?: boolean }[] = [
  { id: 'buttons', title: 'دکمه‌ها', Group: Buttons },
  { id: 'choices', title: 'انتخاب و ورودی', Group: Choices },
  { id: 'surfaces', title: 'سطح‌ها و ردیف‌ها', Group: Surfaces },
  { id: 'indicators', title: 'پیشرفت و بارگذاری', Group: Indicators },
  { id: 'sheets', title: 'برگه‌ها', Group: Sheets, opensOverPage: true },
  { id: 'toasts', title: 'پیام‌ها', Group: Toasts, opensOverPage: true },
  { id: 'marks', title: 'نشان‌ها', Group: Marks },
  { id: 'icons', title: 'آیکون‌ها', Group: Icons },
]

/**
 * The name is used as the panel's class, as its React key and as the value of the segmented
 * control, so the three have to agree. Both study themes are built once, when the module loads.
 */
const themes = {
  dark: { name: 'dark', study: buildStudyTheme(true) },
  light: { name: 'light', study: buildStudyTheme(false) },
} as const

/** Every control, icon, mark, sheet and toast of the app; new screens are judged by it. */
export default function KitPage() {
  const { dark, setDark } = useThemeStore()
  // The width matters for the first render alone: a wide window starts with both themes, and
  // resizing later does not change the choice.
  const [beside, setBeside] = useState(window.innerWidth >= widthBreakpoints.expanded)
  const current = dark ? themes.dark : themes.light

  const choose = (view: 'dark' | 'light' | 'both') => {
    setBeside(view === 'both')
    // 'both' leaves the stored theme as it was, because the store knows dark or light and nothing
    // else.
    if (view !== 'both') setDark(view === 'dark')
  }
  // Panels are keyed by theme name, so going from both to dark keeps the dark panel's state, while
  // going from dark to light mounts the groups afresh. The click is caught in the capture phase so
  // that the theme is set before the pressed button's own handler opens anything.
  return (
    <div dir="rtl" className="h-dvh overflow-y-auto">
      <header className="sticky top-0 z-20 border-line border-b bg-bg/85 backdrop-blur-lg">
        <div className="mx-auto flex max-w-[1240px] flex-wrap items-center gap-x-4 px-4.5 py-2 expanded:flex-nowrap">
          <h1 className="flex-1 font-black text-[18px] expanded:flex-none">جعبه‌ابزار</h1>
          <nav className="no-scrollbar order-1 -mx-2.5 flex w-full min-w-0 overflow-x-auto font-bold text-[12.5px] text-mut expanded:order-none expanded:w-auto expanded:flex-1">
            {groups.map(({ id, title }) => (
              <a key={id} href={`#${id}`} className="shrink-0 rounded-full px-2.5 py-2 hover:bg-raised hover:text-ink">
                {title}
              </a>
            ))}
          </nav>
          <SegmentedControl
            aria-label="پوسته"
            className="w-44 shrink-0"
            segments={[
              { value: 'dark', label: 'تیره' },
              { value: 'light', label: 'روشن' },
              { value: 'both', label: 'هر دو' },
            ]}
            value={beside ? 'both' : current.name}
            onChange={choose}
          />
        </div>
      </header>
      {groups.map(({ id, title, Group, opensOverPage }) => (
        <section key={id} id={id} className="mx-auto max-w-[1240px] scroll-mt-24 expanded:px-4.5">
          <div className={beside ? 'grid grid-cols-2 gap-4' : ''}>
            {(beside ? [themes.dark, themes.light] : [current]).map(({ name, study }) => (
              <div
                key={name}
                className={`${name} my-3 grid min-w-0 content-start gap-7 bg-bg px-4.5 py-6 text-ink inset-ring-line expanded:rounded-[28px] expanded:inset-ring`}
                style={studyThemeVars(study) as CSSProperties}
                // What opens over the page takes the theme of the side that was pressed.
                onClickCapture={opensOverPage ? () => setDark(name === 'dark') : undefined}
              >
                <h2 className="font-black text-[24px]">{title}</h2>
                <Group />
              </div>
            ))}
          </div>
        </section>
      ))}
    </div>
  )
}
