/** The index of the page that the student looks at, by the id of each open document. */
export const pageInView = new Map<string, number>()

export interface EngineJob {
  meta?: { docId?: string; pageIndex?: number }
}

/**
 * Ranks the engine's waiting jobs, highest first. In the order in which they are asked for, the pages above the view
 * would be drawn before the one in it. Of two pages equally far away, the one ahead comes first.
 */
export function rankByNearness({ meta }: EngineJob) {
  const inView = pageInView.get(meta?.docId ?? '')
  return inView === undefined || meta?.pageIndex === undefined ? 0 : -Math.abs(meta.pageIndex - inView - 0.25)
}
