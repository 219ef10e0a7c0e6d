import { type ComponentProps, useLayoutEffect, useSyncExternalStore } from 'react'
import { createEmitter } from '@/core/emitter'
import { mergeClassNames } from '../mergeClassNames'
import { buildStudyTheme } from '../theme/studyTheme'
import { useThemeStore } from '../theme/themeStore'
import { useApplyStudyTheme } from '../theme/useApplyStudyTheme'

const frameChanges = createEmitter()
const findFrame = () => document.getElementById('device-screen')

/** Returns the element into which sheets are portalled, or null until a `SheetHost` is mounted. */
export const useSheetFrame = () => useSyncExternalStore(frameChanges.subscribe, findFrame, () => null)

/** The frame around every page, which also holds its sheets. It shrinks to leave room for the on-screen keyboard. */
export function SheetHost({ className, style, children, ...rest }: ComponentProps<'div'>) {
  useApplyStudyTheme(buildStudyTheme(useThemeStore(theme => theme.dark)))
  useLayoutEffect(() => frameChanges.emit(), [])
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
