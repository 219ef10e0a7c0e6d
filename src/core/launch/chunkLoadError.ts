/**
 * Thrown when the network or the server failed while a late file was being fetched. The file has not been imported yet,
 * so it can be fetched again.
 */
export class ChunkLoadError extends Error {
  name = 'ChunkLoadError'
}

// The messages of browsers and builds for a script or style sheet that could not be fetched. The last one is Vite's.
const loadFailure =
  /Loading (CSS )?chunk .+ failed|Failed to load chunk|dynamically imported module|Importing a module script failed|Unable to preload CSS/i

/**
 * Returns true if a file could not be fetched, which is worth another try, and false for an error in the code itself.
 */
export function isChunkLoadError(error: unknown) {
  return error instanceof Error && (error.name === 'ChunkLoadError' || loadFailure.test(error.message))
}

/** Returns true if the browser could not run a file that it has: it may be cut, or a page that came in its place. */
export const isUnusableFile = (error: unknown) =>
  error instanceof SyntaxError || (isChunkLoadError(error) && !(error instanceof ChunkLoadError))
