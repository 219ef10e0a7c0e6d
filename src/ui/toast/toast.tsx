import type { Toast } from '@base-ui/react/toast'
import type { ReactNode } from 'react'
import { latePart } from '@/core/launch/latePart'
import { AfarinCoin } from '../brand/AfarinCoin'
import { ToastIcon } from './ToastIcon'
import css from './toaster.module.css'

export type ToastKind = 'default' | 'success' | 'error' | 'warning' | 'info' | 'loading'

export interface ToastOptions {
  /** A toast with the id of a shown one takes its place. */
  id?: string
  description?: string
  icon?: ReactNode
  /** In ms; 4000 when absent. A loading toast stays until another takes its place. */
  duration?: number
  action?: { label: string; onClick: () => void }
  className?: string
}

/** What the host draws beside the texts. */
export interface ToastData extends Pick<ToastOptions, 'icon' | 'action' | 'className'> {
  /** Content of the caller's own, in place of the app's. */
  render?: (id: string) => ReactNode
}

export type ToastManager = ReturnType<typeof Toast.createToastManager<ToastData>>

/** The kit that draws toasts comes after the first screen; what is said before waits for it. */
export const toasterKit = latePart(() => import('./Toaster'))

let manager: ToastManager | null = null
const waiting: ((manager: ToastManager) => void)[] = []
let count = 0

function tell(message: (manager: ToastManager) => void) {
  if (manager) return message(manager)
  waiting.push(message)
  toasterKit.load()
}

/** The toaster stands, and hears of every toast from now on. */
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

/** Shows a short message at the top of the app and gives its id. */
export const showToast = Object.assign(show('default'), {
  success: show('success'),
  error: show('error'),
  warning: show('warning'),
  info: show('info'),
  loading: show('loading'),
  custom: (render: (id: string) => ReactNode, options: ToastOptions = {}) => add('custom', undefined, options, render),
  dismiss: (id: string) => tell(manager => manager.close(id)),
})

/** Looks to pass as options. */
export const toastPresets = {
  afarin: { className: css.afarin, icon: <AfarinCoin size={28} /> },
  book: { icon: <ToastIcon name="book" /> },
} satisfies Record<string, ToastOptions>
