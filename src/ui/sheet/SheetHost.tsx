import { type ComponentProps, useLayoutEffect, useSyncExternalStore } from 'react'
import { createEmitter } from '@/core/emitter'
import { mergeClassNames } from '../mergeClassNames'
import { buildStudyTheme } from '../theme/studyTheme'
import { useThemeStore } from '../theme/themeStore'
import { useApplyStudyTheme } from '../theme/useApplyStudyTheme'

const frameChanges = createEmitter()
const findFrame = () => document.getElementById('device-screen')

/** The app frame, into which sheets are drawn. */
export const useSheetFrame = () => useSyncExternalStore(frameChanges.subscribe, findFrame, () => null)

/** The app frame: as high as the keyboard leaves room, with its sheets inside. Every page stands in one. */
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
