/** The line or the server failed while a late file was fetched. The browser holds nothing against the file yet. */
export class ChunkLoadError extends Error {
  name = 'ChunkLoadError'
}

// How browsers and builds word a script or style sheet that could not be fetched. The last one is Vite's.
const loadFailure =
  /Loading (CSS )?chunk .+ failed|Failed to load chunk|dynamically imported module|Importing a module script failed|Unable to preload CSS/i

/** Tells a file that could not be fetched, which is worth another try, from a fault in the code that came. */
export function isChunkLoadError(error: unknown) {
  return error instanceof Error && (error.name === 'ChunkLoadError' || loadFailure.test(error.message))
}
