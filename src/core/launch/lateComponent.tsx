import type { ComponentType } from 'react'
import { latePart } from './latePart'

/** A late part that is one component. Until it is there its stand-in is drawn, which should be as high. */
export function lateComponent<Props extends object>(
  fetchComponent: () => Promise<ComponentType<Props>>,
  StandIn: ComponentType<NoInfer<Props>> = () => null,
) {
  const { usePart } = latePart(async () => ({ Component: await fetchComponent() }))
  return function LateComponent(props: Props) {
    const Shown = usePart()?.Component ?? StandIn
    return <Shown {...props} />
  }
}
