import { Activity, type ReactNode, useDeferredValue, useEffect, useRef } from 'react'
import { ScreenActiveContext } from '@/ui/env/screenActive'
import { useHasKeyboard } from '@/ui/env/signals'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { AriaHidden } from './AriaHidden'
import { Frozen } from './Frozen'
import { PageScroller } from './PageScroller'
import styles from './pageStack.module.css'
import type { PageAnimation } from './planPageTransition'
import type { StackPage } from './stackState'

interface PageLayerProps {
  page: StackPage
  /** The layer's z-index. */
  order: number
  animation: PageAnimation
  isVisible: boolean
  /** True for the page right under the top one. It stays rendered, so that going back shows it at once. */
  isWarm: boolean
  /** True for the top page when no transition is running. */
  isActive: boolean
  isLeaving: boolean
  canSwipe: boolean
  onRefresh: () => Promise<unknown>
  /** Given to an entering page. Called when its content has rendered, so that the animations can start. */
  onFilled?: () => void
  onAnimationEnd: () => void
}

export function PageLayer(props: PageLayerProps) {
  const { page, order, animation, isVisible, isWarm, isActive, isLeaving, canSwipe, onFilled } = props
  const hasKeyboard = useHasKeyboard()

  // An entering page renders its content in a deferred, interruptible pass, so that the screen stays responsive.
  const isFilled = useDeferredValue(true, animation === null)
  useEffect(() => {
    if (isFilled && animation) onFilled?.()
  }, [isFilled, animation, onFilled])

  // A covered page loses the focus. Going back gives it to the control that the keyboard had left there.
  const lastControl = useRef<HTMLElement>(null)
  useEffect(() => {
    if (isActive && hasKeyboard && isFocusLost()) lastControl.current?.focus({ preventScroll: true })
  }, [isActive, hasKeyboard])

  const isRendered = isVisible || isWarm
  const flag = (isSet: boolean) => (isSet ? true : undefined)
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only remembers which control inside has the focus.
    <div
      className={mergeClassNames(styles.layer, page.dark && 'dark')}
      style={{ zIndex: order }}
      data-page-key={page.key}
      data-anim={animation ?? undefined}
      data-hidden={flag(!isRendered)}
      data-warm={flag(isWarm)}
      data-previous={flag(isWarm && canSwipe)}
      data-paused={flag(!isActive)}
      data-leaving={flag(isLeaving)}
      inert={hasKeyboard && !isVisible}
      onFocus={({ target, currentTarget }) => {
        // React also reports the focus of the page's sheets, which stand elsewhere.
        if (currentTarget.contains(target)) lastControl.current = target.matches(':focus-visible') ? target : null
      }}
      onAnimationEnd={event => {
        if (event.target === event.currentTarget) props.onAnimationEnd()
      }}
    >
      <AriaHidden when={!isActive}>
        <ScreenActiveContext value={isActive}>
          <Activity mode={isRendered ? 'visible' : 'hidden'}>
            {isFilled && (
              <PageFrame page={page} onRefresh={isActive ? props.onRefresh : undefined}>
                <Frozen when={!isVisible || isLeaving || animation !== null}>{page.element}</Frozen>
              </PageFrame>
            )}
          </Activity>
        </ScreenActiveContext>
      </AriaHidden>
      {(isLeaving || !isActive) && <div className={styles.shield} />}
    </div>
  )
}

/** The browser takes the focus from what has become inert only when it draws the next frame. */
const isFocusLost = () => document.activeElement?.matches('body, [inert] *')

function PageFrame({
  page,
  onRefresh,
  children,
}: {
  page: StackPage
  onRefresh?: () => Promise<unknown>
  children: ReactNode
}) {
  if (!page.scroll) return children
  return <PageScroller onRefresh={onRefresh}>{children}</PageScroller>
}
