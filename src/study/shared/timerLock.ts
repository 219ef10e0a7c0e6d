import { vibrate } from '@/ui/device/vibrate'
import { showToast } from '@/ui/toast/toast'

/** For a focus lock that ends while its round goes on. */
export function focusLockReleased() {
  vibrate([10, 40, 10])
  showToast('قفل باز شد', {
    id: 'focus-lock',
    description: 'از این به بعد، بقیهٔ این دور آفرین عادی داره.',
  })
}
