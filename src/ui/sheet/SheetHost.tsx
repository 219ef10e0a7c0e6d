import { type ComponentProps, useLayoutEffect, useSyncExternalStore } from 'react'
import { mergeClassNames } from '../mergeClassNames'
import { buildStudyTheme } from '../theme/studyTheme'
import { useThemeStore } from '../theme/themeStore'
import { useApplyStudyTheme } from '../theme/useApplyStudyTheme'

const listeners = new Set<() => void>()
const findFrame = () => document.getElementById('device-screen')

function subscribe(listener: () => void) {
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
  }
}

function tellFrameChanged() {
  for (const listener of [...listeners]) listener()
}

/** The app frame, into which sheets are drawn. */
export const useSheetFrame = () => useSyncExternalStore(subscribe, findFrame, () => null)

/** The app frame: as high as the keyboard leaves room, with its sheets inside. Every page stands in one. */
export function SheetHost({ className, style, children, ...rest }: ComponentProps<'div'>) {
  useApplyStudyTheme(buildStudyTheme(useThemeStore(theme => theme.dark)))
  useLayoutEffect(tellFrameChanged, [])
  return (
    <div
      {...rest}
      id="device-screen"
      className={mergeClassNames('overflow-clip', className)}
      style={{ height: 'calc(100% - var(--study-keyboard-inset, 0px))', ...style }}
    >
      {children}
    </div>
  )
}
