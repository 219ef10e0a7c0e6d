import { takeToasts, toasterKit } from './toast'

/** Shows the toasts. It stands once, at the top of the app. */
export function AppToaster() {
  const kit = toasterKit.usePart()
  return kit && <kit.Toaster takeToasts={takeToasts} />
}
