import { stackRoute } from '@/core/nav/navEntry'
import { useNavStack } from '@/core/nav/navStack'

/** Returns true if the notice's link leads to the duel that is on the screen. */
export function isDuelOpen(url: string, { stack } = useNavStack.getState()) {
  const top = stack.at(-1)
  return top?.kind === 'duel' && url.replace(/^\//, '') === stackRoute([top])
}
