import { takeToasts, toasterKit } from './toast'

/** Shows the toasts once their code has loaded. It is mounted once, at the top of the app. */
export function AppToaster() {
  const kit = toasterKit.usePart()
  return kit && <kit.Toaster takeToasts={takeToasts} />
}
