import { Component, type ComponentType, lazy, type ReactNode, Suspense } from 'react'
import { isChunkLoadError } from '@/core/launch/chunkLoadError'

/** Fetches a part of the app, and once more after a moment, or when the device is online again. */
export async function retryChunkImport<Module>(load: () => Promise<Module>) {
  try {
    return await load()
  } catch (error) {
    if (!isChunkLoadError(error)) throw error
    await new Promise<void>(resolve => {
      if (navigator.onLine) setTimeout(resolve, 2000)
      else window.addEventListener('online', () => resolve(), { once: true })
    })
    return load()
  }
}

type ArtBoundaryProps = { children: ReactNode; onLoadFailure?: () => void }

/** Art that cannot be fetched is left out; any other fault is the screen's. */
class ArtBoundary extends Component<ArtBoundaryProps, { error?: unknown }> {
  static getDerivedStateFromError(error: unknown) {
    return { error }
  }

  state: { error?: unknown } = {}

  componentDidCatch(error: unknown) {
    if (isChunkLoadError(error)) this.props.onLoadFailure?.()
  }

  render() {
    const { error } = this.state
    if (error === undefined) return this.props.children
    if (isChunkLoadError(error)) return null
    throw error
  }
}

function withArtBoundary<Props extends object>(Art: ComponentType<Props>, onLoadFailure?: () => void) {
  function Bounded(props: Props) {
    return (
      <ArtBoundary onLoadFailure={onLoadFailure}>
        <Art {...props} />
      </ArtBoundary>
    )
  }
  Bounded.displayName = `ArtBoundary(${Art.displayName || Art.name || 'Art'})`
  return Bounded
}

/**
 * Decorative art in a file of its own, fetched when it is first drawn. Unlike a late component it gives up after the
 * second failure and leaves the art out; the next one that is mounted tries again.
 */
export function lazyArt<Props extends object>(load: () => Promise<{ default: ComponentType<Props> }>) {
  const fetched = () => lazy(() => retryChunkImport(load)) as unknown as ComponentType<Props>
  let Latest = fetched()
  // biome-ignore lint/correctness/noComponentHookFactories: made once for each piece of art, where its file is named
  const Art = (props: Props) => (
    <Suspense>
      <Latest {...props} />
    </Suspense>
  )
  return withArtBoundary(Art, () => {
    Latest = fetched()
  })
}
