/** Chromium drops the connection when it finds the disk full during a write, and then only the message says why. */
export const isDeviceFull = (error: unknown) =>
  error instanceof DOMException && (error.name === 'QuotaExceededError' || error.message.includes('NO_SPACE'))
