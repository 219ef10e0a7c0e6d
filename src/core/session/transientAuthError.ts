/** The server could not tell whether the student is signed in; the session stays. */
export class TransientAuthError extends Error {
  override name = 'TransientAuthError'

  constructor(message = 'session check failed transiently') {
    super(message)
  }
}

/** Statuses that say nothing about the session. */
export const isPassingStatus = (status: number) => status === 408 || status === 429 || status >= 500
