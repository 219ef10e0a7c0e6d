import { type ComponentType, useContext, useDeferredValue, useEffect, useState } from 'react'
import { firstScreenDrawn } from './firstScreenDrawn'
import { hasAppStarted, type LateTrouble, type LoadTime, latePart, runAfterStart } from './latePart'
import { ScreenActiveContext } from './screenActive'

export interface FailureProps {
  trouble: LateTrouble
  onRetry: () => unknown
}

interface LateOptions<Props> {
  /** A component that is mounted counts as used, but one of the start still lets the first screen go first. */
  when: LoadTime
  /** It draws nothing when it is mounted, so nobody waits for it. */
  isQuiet?: boolean
  /** Drawn until the component is there. It should be as high, so that nothing jumps. */
  StandIn?: ComponentType<Props>
  /** For a whole screen: drawn in place of the stand-in when the code is stalled or broken. */
  Failure?: ComponentType<Props & FailureProps>
  /** It only surrounds whole screens, so nothing is proved once it is drawn. */
  isFrame?: boolean
}

/** A late part that is one component. */
export function lateComponent<Props extends object>(
  fetchComponent: () => Promise<ComponentType<Props>>,
  { when, isQuiet, StandIn, Failure, isFrame }: LateOptions<NoInfer<Props>>,
) {
  const { load, loadExpected, loadAhead, retry, usePart, useTrouble } = latePart(
    async () => ({ Component: await fetchComponent() }),
    when,
  )

  // biome-ignore lint/correctness/noComponentHookFactories: it is made once, at the top of the caller's module
  function LateComponent(props: Props) {
    const isShown = useContext(ScreenActiveContext)
    // A big screen that arrives is built in steps, so that it holds up no tap. Behind the splash only speed counts.
    const [isDeferred] = useState(hasAppStarted)
    // What is mounted after the start was asked for by a tap.
    const isAwaited = isShown && !isQuiet && (isDeferred || when !== 'start')
    const arrived = usePart(isAwaited)
    useEffect(() => {
      if (when !== 'start') void loadAhead()
      // The student sees the stand-in and waits for what comes in its place.
      else if (isShown && StandIn) runAfterStart(loadExpected)
    }, [isShown])
    const deferred = useDeferredValue(isDeferred ? arrived : null)
    const part = isDeferred ? deferred : arrived
    const trouble = useTrouble()
    const isScreenDrawn = Boolean(part && Failure) && isShown && !isFrame
    useEffect(() => {
      if (isScreenDrawn) firstScreenDrawn.give()
    }, [isScreenDrawn])
    if (part) return <part.Component {...props} />
    if (trouble && Failure) return <Failure {...props} trouble={trouble} onRetry={retry} />
    return StandIn && trouble !== 'broken' && <StandIn {...props} />
  }
  return Object.assign(LateComponent, { load, loadAhead })
}
