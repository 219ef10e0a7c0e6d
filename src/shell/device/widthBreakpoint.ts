import { useSyncExternalStore } from 'react'
import { widthBreakpoints } from '@/ui/theme/tokens'

const widths = Object.values(widthBreakpoints).sort((one, other) => other - one)
let queries: { width: number; media: MediaQueryList }[] | undefined

/** Without container queries the app keeps its narrow layout, and nothing is watched. */
function listQueries() {
  queries ??= CSS.supports('container-type', 'inline-size')
    ? widths.map(width => ({ width, media: matchMedia(`(min-width: ${width}px)`) }))
    : []
  return queries
}

function subscribe(onChange: () => void) {
  for (const { media } of listQueries()) media.addEventListener('change', onChange)
  return () => {
    for (const { media } of listQueries()) media.removeEventListener('change', onChange)
  }
}

const widest = () => listQueries().find(({ media }) => media.matches)?.width ?? 0

/** Returns the widest breakpoint that the window reaches, or 0 if it is narrower than all of them. */
export const useWidthBreakpoint = () => useSyncExternalStore(subscribe, widest)
