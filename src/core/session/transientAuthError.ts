/** Thrown when the server could not confirm whether the student is signed in. The session is kept. */
export class TransientAuthError extends Error {
  override name = 'TransientAuthError'

  constructor(message = 'session check failed transiently') {
    super(message)
  }
}
