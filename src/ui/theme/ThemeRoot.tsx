import { type ReactNode, useLayoutEffect } from 'react'
import { useThemeStore } from './themeStore'

/** Mounted once, around the whole app: the page's root carries the class "dark" or "light" of the student's choice. */
export function ThemeRoot({ children }: { children: ReactNode }) {
  const dark = useThemeStore(theme => theme.dark)
  useLayoutEffect(() => markTheme(dark), [dark])
  return children
}

function markTheme(dark: boolean) {
  const root = document.documentElement
  root.dataset.themeSwitching = ''
  root.classList.toggle('dark', dark)
  root.classList.toggle('light', !dark)
  root.dataset.studyTheme = dark ? 'dark' : 'light'
  // Reading a size draws the new colours while transitions are off.
  root.getBoundingClientRect()
  delete root.dataset.themeSwitching
}
