/*
 * Draws the row that switches between the light and the dark theme. The store's value goes into
 * useThemeTransition, which returns the isDark that the row is drawn from and the toggle that the
 * button calls. The button is also handed to the hook as the transition's origin. The theme itself
 * is changed by the parent, through onToggleDark.
 */
import { useRef } from 'react'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { ListRow } from '@/ui/surfaces/ListRow'
import { useThemeStore } from '@/ui/theme/themeStore'
import { ToneTile } from '../rows/ToneTile'
import { useThemeTransition } from './useThemeTransition'
import { WholeText } from './WholeText'

/**
 * The thumb has this same width of 11 units and moves by 11 to get from the sun to the moon, so
 * the three numbers must change together.
 */
const cell = 'relative grid h-7 w-11 place-items-center transition-colors duration-300'

export function ThemeRow({ onToggleDark }: { onToggleDark: () => void }) {
  const dark = useThemeStore(theme => theme.dark)
  const originRef = useRef<HTMLButtonElement>(null)
  const { isDark, toggleTheme } = useThemeTransition({
    isDark: dark,
    // onToggleDark only flips. If the store is already dark and next is dark too, calling it would
    // turn the theme light.
    onThemeChange: next => {
      if (next !== dark) onToggleDark()
    },
    originRef,
    durationMs: 450,
  })

  return (
    <ListRow
      leading={<ToneTile tone="info" icon={isDark ? 'moon' : 'sun'} />}
      title="حالت نمایش"
      subtitle={<WholeText>{isDark ? 'تاریک، برای شب و چشم خسته' : 'روشن، برای روز'}</WholeText>}
      trailing={
        <button
          ref={originRef}
          type="button"
          role="switch"
          aria-checked={isDark}
          aria-label={isDark ? 'تغییر به حالت روشن' : 'تغییر به حالت تاریک'}
          onClick={toggleTheme}
          className="relative flex h-9 shrink-0 items-center rounded-full bg-sunk px-1 inset-ring inset-ring-line after:absolute after:-inset-y-1.5 after:inset-x-0"
        >
          <span
            className={mergeClassNames(
              'absolute start-1 top-1 h-7 w-11 rounded-full bg-surf shadow-vm-card inset-ring inset-ring-line-strong transition-[translate] duration-300 ease-out motion-reduce:transition-none',
              // The moon stands to the left of the sun.
              isDark && '-translate-x-11',
            )}
          />
          <span className={mergeClassNames(cell, isDark ? 'text-faint' : 'text-ink')}>
            <Icon name="sun" size={16} />
          </span>
          <span className={mergeClassNames(cell, isDark ? 'text-brand-text' : 'text-faint')}>
            <Icon name="moon" size={16} />
          </span>
        </button>
      }
    />
  )
}
