import { useLayoutEffect } from 'react'
import { type StudyTheme, studyThemeVars } from './studyTheme'

/** Puts the theme on the app frame, which hands it on to its sheets and toasts. */
export function useApplyStudyTheme(theme: StudyTheme) {
  useLayoutEffect(() => {
    const screen = document.getElementById('device-screen')
    if (!screen) return
    const properties = studyThemeVars(theme)
    for (const [name, value] of Object.entries(properties)) screen.style.setProperty(name, value)
    screen.style.background = theme.bg
    screen.style.color = theme.text
    // On wide windows the page shows around the frame.
    document.documentElement.style.setProperty('--study-app-bg', properties['--study-app-bg']!)
  }, [theme])
}
