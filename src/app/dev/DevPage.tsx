import { QueryClientProvider } from '@tanstack/react-query'
import type { ComponentType } from 'react'
import { lateComponent } from '@/core/launch/lateComponent'
import { MotionRoot } from '@/ui/motion/MotionRoot'
import { SheetHost } from '@/ui/sheet/SheetHost'
import { ThemeRoot } from '@/ui/theme/ThemeRoot'
import { useThemeStore } from '@/ui/theme/themeStore'
import { AppToaster } from '@/ui/toast/AppToaster'
import { createQueryClient } from '../queryClient'

const pages = import.meta.glob<{ default: ComponentType }>('./*.page.tsx')
const load = pages[`./${location.pathname.split('/')[2]}.page.tsx`]
const Page = load && lateComponent(() => load().then(file => file.default), { when: 'use' })

document.getElementById('launch-splash')?.remove()
useThemeStore.getState().setDark(new URLSearchParams(location.search).get('theme') !== 'light')
const client = createQueryClient()

/** A page to look at work on: /dev/<name> draws <name>.page.tsx, in the dark theme or with ?theme=light. */
export default function DevPage() {
  return (
    <QueryClientProvider client={client}>
      <MotionRoot>
        <ThemeRoot>
          {/* As tall as the page, so that one picture can hold it. */}
          <SheetHost className="min-h-dvh overflow-visible" style={{ height: 'auto' }}>
            {Page && <Page />}
          </SheetHost>
          <AppToaster />
        </ThemeRoot>
      </MotionRoot>
    </QueryClientProvider>
  )
}
