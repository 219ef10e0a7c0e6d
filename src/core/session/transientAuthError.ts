/** Thrown when the server could not confirm whether the student is signed in. The session is kept. */
export class TransientAuthError extends Error {
  override name = 'TransientAuthError'

  constructor(message = 'session check failed transiently') {
    super(message)
  }
}

/** Returns true for temporary failures, which say nothing about whether the session is valid. */
export const isPassingStatus = (status: number) => status === 408 || status === 429 || status >= 500
