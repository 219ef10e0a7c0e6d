import type { NavEntry } from '@/core/nav/navEntry'
import { useNavStack } from '@/core/nav/navStack'
import { showToast } from '@/ui/toast/toast'
import { openTimer } from './createScreenActions'
import { pages } from './mounts'

const isMissing = ({ kind }: NavEntry) => kind !== 'tab' && kind !== 'ai' && !pages[kind]

/** Until every page stands: one that does not is never opened. Gives the function that ends it. */
export function refuseMissingPages() {
  const refuse = () => {
    const { stack, instant, initStack } = useNavStack.getState()
    const missing = stack.find(isMissing)
    if (!missing) return
    initStack(stack.filter(entry => !isMissing(entry)))
    // The focus scene shows the timer; the study tab does too.
    if (missing.kind === 'focus') openTimer()
    else if (!instant) showToast('این بخش هنوز آماده نیست', { description: 'به‌زودی همینجا باز می‌شود' })
  }
  refuse()
  return useNavStack.subscribe(refuse)
}
