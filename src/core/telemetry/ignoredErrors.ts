// Errors that are known and harmless. They are left out of the error reports, the usage events and the session replay.

export const ignoredErrorPatterns = [
  /ResizeObserver loop/,
  /^Script error\.?$/,
  /AbortError/,
  /Fetch is aborted/,
  /The (user aborted a request|operation was aborted)/,
  /Error invoking \w+: Method not found/,
]

/** Returns the text of any thrown value, or an empty one if it has none. */
export function describeErrorReason(reason: unknown): string {
  if (typeof reason === 'string') return reason
  const { name, message } = Object(reason) as { name?: unknown; message?: unknown }
  if (typeof message !== 'string') return ''
  return typeof name === 'string' && name ? `${name}: ${message}` : message
}

export const isIgnoredErrorText = (...texts: string[]) =>
  texts.some(text => text !== '' && ignoredErrorPatterns.some(pattern => pattern.test(text)))

export const isIgnoredErrorEvent = ({ message, error }: ErrorEvent) =>
  isIgnoredErrorText(message ?? '', describeErrorReason(error))
