import type { NavEntry } from '@/core/nav/navEntry'
import { useNavStack } from '@/core/nav/navStack'
import { showToast } from '@/ui/toast/toast'
import { pages } from './mounts'

const isMissing = ({ kind }: NavEntry) => kind !== 'tab' && kind !== 'ai' && !pages[kind]

/** Removes from the stack any page that is not registered in mounts.tsx yet. Returns its cleanup. */
export function refuseMissingPages() {
  const refuse = () => {
    const { stack, instant, initStack } = useNavStack.getState()
    const missing = stack.find(isMissing)
    if (!missing) return
    initStack(stack.filter(entry => !isMissing(entry)))
    if (!instant) showToast('این بخش هنوز آماده نیست', { description: 'به‌زودی همینجا باز می‌شود' })
  }
  refuse()
  return useNavStack.subscribe(refuse)
}
