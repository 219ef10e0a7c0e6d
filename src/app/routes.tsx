import { type ComponentType, lazy, Suspense } from 'react'
import { usePath } from '@/core/history/router'
import { QuietWelcome } from '@/shell/QuietWelcome'
import { SheetHost } from '@/ui/sheet/SheetHost'
import type { AppPath } from './paths'

const signIn = screen(() => import('@/auth/SignInPages').then(file => file.SignInPages))

/** The screen of each path, a chunk of its own. A path without one shows the quiet welcome. */
const screens: Partial<Record<AppPath, Screen>> = {
  '/': screen(() => import('@/shell/RootScreen').then(file => file.RootScreen)),
  '/auth/mobile': signIn,
  '/auth/password': signIn,
  '/auth/otp': signIn,
}

interface Screen {
  load: () => Promise<ComponentType>
  Page: ComponentType
}

function screen(load: Screen['load']): Screen {
  return { load, Page: lazy(async () => ({ default: await load() })) }
}

const screenOf = (path: string) => screens[(path.replace(/\/+$/, '') || '/') as AppPath]

/** Ends when the script of the page that opens first is there; the splash waits for it. */
export async function loadFirstPage() {
  await screenOf(location.pathname)?.load()
}

export function CurrentPage() {
  const path = usePath()
  if (path.startsWith('/dev/')) return null
  const Page = screenOf(path)?.Page ?? QuietWelcome
  const page = (
    <Suspense>
      <Page />
    </Suspense>
  )
  // The root screen has a frame of its own.
  return path === '/' ? page : <SheetHost>{page}</SheetHost>
}
