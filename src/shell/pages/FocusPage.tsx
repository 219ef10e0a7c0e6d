import { useNavStack } from '@/core/nav/navStack'
import { FocusScreen } from '@/media/focus/scene/FocusScreen'
import type { PageProps } from './pageProps'

/** Leaves the scene. The end of a round is stored first, and the student may have gone back meanwhile. */
function leaveFocus() {
  const { stack, back } = useNavStack.getState()
  if (stack.at(-1)?.kind === 'focus') back()
}

export const FocusPage = ({ actions }: PageProps<'focus'>) => (
  <FocusScreen onExit={leaveFocus} onOpenRoom={actions.onOpenStudyCrowd} />
)
