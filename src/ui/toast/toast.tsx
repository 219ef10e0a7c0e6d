import type { Toast } from '@base-ui/react/toast'
import type { ReactNode } from 'react'
import { latePart } from '@/core/launch/latePart'
import { AfarinCoin } from '../brand/AfarinCoin'
import { ToastIcon } from './ToastIcon'
import css from './toaster.module.css'

type ToastKind = 'default' | 'success' | 'error' | 'warning' | 'info' | 'loading'

export interface ToastOptions {
  /** A toast with the id of a shown one takes its place. */
  id?: string
  description?: string
  icon?: ReactNode
  /** How long the toast stays, in ms (4000 by default). A loading toast stays until it is replaced or dismissed. */
  duration?: number
  action?: { label: string; onClick: () => void }
  className?: string
}

/** The data that `Toaster` needs besides a toast's title and description. */
export interface ToastData extends Pick<ToastOptions, 'icon' | 'action' | 'className'> {
  /** Renders custom content in place of the standard layout. */
  render?: (id: string) => ReactNode
}

export type ToastManager = ReturnType<typeof Toast.createToastManager<ToastData>>

/**
 * The toaster's code loads after the first screen. Toasts that are requested earlier are queued until it is mounted.
 */
export const toasterKit = latePart(() => import('./Toaster'), 'start')

let manager: ToastManager | null = null
const waiting: ((manager: ToastManager) => void)[] = []
let count = 0

function tell(message: (manager: ToastManager) => void) {
  if (manager) return message(manager)
  waiting.push(message)
  toasterKit.load()
}

/** `Toaster` calls this when it is mounted, to receive the queued toasts and all later ones. Returns its cleanup. */
export function takeToasts(drawn: ToastManager) {
  manager = drawn
  for (const message of waiting.splice(0)) message(drawn)
  return () => {
    manager = null
  }
}

function add(kind: ToastKind | 'custom', message: ReactNode, options: ToastOptions, render?: ToastData['render']) {
  const { id = `toast-${++count}`, description, duration, icon, action, className } = options
  tell(manager =>
    manager.add({
      id,
      title: message,
      description,
      timeout: duration,
      type: kind,
      priority: kind === 'error' ? 'high' : 'low',
      data: { icon, action, className, render },
    }),
  )
  return id
}

const show =
  (kind: ToastKind) =>
  (message: string, options: ToastOptions = {}) =>
    add(kind, message, options)

/** Shows a short message at the top of the app and returns its id. */
export const showToast = Object.assign(show('default'), {
  success: show('success'),
  error: show('error'),
  warning: show('warning'),
  info: show('info'),
  loading: show('loading'),
  custom: (render: (id: string) => ReactNode, options: ToastOptions = {}) => add('custom', undefined, options, render),
  dismiss: (id: string) => tell(manager => manager.close(id)),
})

/** Ready-made styles to pass to `showToast` as options. */
export const toastPresets = {
  afarin: { className: css.afarin, icon: <AfarinCoin size={28} /> },
  book: { icon: <ToastIcon name="book" /> },
} satisfies Record<string, ToastOptions>
