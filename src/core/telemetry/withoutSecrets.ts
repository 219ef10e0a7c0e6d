import type { ErrorEvent as Report } from '@sentry/browser'

/** Addresses carry codes in their query and fragment, and any text of an error may hold a token or a number. */
export const hideSecrets = (text: string) =>
  text
    .replace(/(\/[^\s?#"')]*)[?#][^\s"')]*/g, '$1')
    .replace(/[\w-]{32,}/g, '[token]')
    .replace(/(?:\+|00)?(?:98|[0۰])[9۹][\d۰-۹]{9}/g, '[mobile]')

/** Leaves out of a report what could tell who the student is, or open something in the student's name. */
export function withoutSecrets({ extra: _contentOfThrownObjects, ...report }: Report): Report {
  const { message, request, exception, tags } = report
  if (message) report.message = hideSecrets(message)
  if (request?.url) request.url = hideSecrets(request.url)
  for (const [key, value] of Object.entries(tags ?? {})) if (typeof value === 'string') tags![key] = hideSecrets(value)
  for (const thrown of exception?.values ?? []) {
    if (thrown.value) thrown.value = hideSecrets(thrown.value)
    for (const frame of thrown.stacktrace?.frames ?? []) {
      if (frame.filename) frame.filename = hideSecrets(frame.filename)
    }
  }
  return report
}
