/*
 * Draws the toasts with Base UI. On mount, Toaster hands its manager to takeToasts, which routes
 * the callers' messages into it; the provider then gives the current toasts to ToastList, which
 * draws each one. A toast shows either what its own render function returns or the standard layout
 * of icon, texts, action and close button.
 */
import { Toast } from '@base-ui/react/toast'
import { type CSSProperties, type ReactNode, useEffect } from 'react'
import { Icon } from '../icons/Icon'
import { mergeClassNames } from '../mergeClassNames'
import { ToastIcon } from './ToastIcon'
import type { ToastData, ToastManager } from './toast'
import css from './toaster.module.css'
import { guardToasterTouch } from './toastTouchGuard'

/**
 * Serves as the provider's timeout and as the fallback for --life, so the two agree when a toast
 * brings no duration.
 */
const defaultDurationMs = 4000

/**
 * Lives outside the component, so that the action button in AppToast can close a toast through the
 * same manager that Toaster hands out.
 */
const toastManager = Toast.createToastManager<ToastData>()

/**
 * Looked up by the toast's type. A type without an entry, such as default, shows no icon unless
 * the toast brings one.
 */
const kindIcons: Record<string, ReactNode> = {
  success: <Icon name="check" size={20} strokeWidth={2.8} className={css.draw} />,
  error: <ToastIcon name="alert" />,
  warning: <ToastIcon name="warn" />,
  info: <ToastIcon name="info" />,
  loading: (
    <svg width={20} height={20} viewBox="0 0 20 20" fill="none" stroke="currentColor" className={css.spin} aria-hidden>
      <circle cx={10} cy={10} r={8.5} strokeWidth={2.6} opacity={0.25} />
      <path d="M10 1.5A8.5 8.5 0 0 1 18.5 10" strokeWidth={2.6} strokeLinecap="round" />
    </svg>
  ),
}

interface ToasterProps {
  /** Routes all toasts to the given manager. Returns its cleanup. */
  takeToasts: (manager: ToastManager) => () => void
}

export function Toaster({ takeToasts }: ToasterProps) {
  useEffect(guardToasterTouch, [])
  // The returned cleanup runs on unmount; from then on new messages wait in the queue until a
  // toaster mounts again.
  useEffect(() => takeToasts(toastManager), [takeToasts])
  return (
    <Toast.Provider toastManager={toastManager} timeout={defaultDurationMs} limit={3}>
      {/* A press on a toast leaves the focus, and so the keyboard, where it is. */}
      <Toast.Viewport
        data-toaster
        onMouseDown={event => event.preventDefault()}
        dir="rtl"
        aria-label="اعلان‌ها"
        className={css.toaster}
      >
        <ToastList />
      </Toast.Viewport>
    </Toast.Provider>
  )
}

function ToastList() {
  const { toasts } = Toast.useToastManager<ToastData>()
  return toasts.map(toast => <AppToast key={toast.id} toast={toast} />)
}

/**
 * The icon and the countdown carry updateKey in their keys. When it changes, React mounts new
 * elements, so a CSS animation on them starts over for the updated toast.
 */
function AppToast({ toast }: { toast: Toast.Root.ToastObject<ToastData> }) {
  // The default applies to undefined only, so an icon of null hides the one that belongs to the
  // type.
  const { icon = kindIcons[toast.type ?? ''], action, className, render } = toast.data ?? {}
  const life = `${toast.timeout ?? defaultDurationMs}ms`
  return (
    <Toast.Root
      toast={toast}
      swipeDirection={['up', 'left', 'right']}
      className={mergeClassNames(css.toast, className)}
      style={{ '--life': life } as CSSProperties}
    >
      {render ? (
        <Toast.Content className={css.custom}>{render(toast.id)}</Toast.Content>
      ) : (
        <Toast.Content className={css.content}>
          {icon && (
            <span key={`${toast.type} ${toast.updateKey}`} className={css.icon}>
              {icon}
            </span>
          )}
          <div className={css.texts}>
            <Toast.Title className={css.title} />
            <Toast.Description className={css.description} />
          </div>
          {action && (
            <Toast.Action
              data-final
              className={css.action}
              onClick={() => {
                // The handler runs before the close, so a toast whose handler throws stays open.
                action.onClick()
                toastManager.close(toast.id)
              }}
            >
              {action.label}
            </Toast.Action>
          )}
          <Toast.Close aria-label="بستن" className={css.close}>
            <Icon name="x" size={14} strokeWidth={2.4} />
          </Toast.Close>
          {toast.type !== 'loading' && <span key={toast.updateKey} aria-hidden className={css.countdown} />}
        </Toast.Content>
      )}
    </Toast.Root>
  )
}
