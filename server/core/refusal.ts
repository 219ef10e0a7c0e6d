import type { ContentfulStatusCode } from 'hono/utils/http-status'

/** An answer other than success. Thrown anywhere in a route; the code is what the app tells cases apart by. */
export class Refusal extends Error {
  constructor(
    readonly status: ContentfulStatusCode,
    readonly code: string,
    readonly more: { body?: Record<string, unknown>; retryAfterSeconds?: number } = {},
  ) {
    super(code)
  }
}

/** A refusal whose text the app shows to the student. */
export const refuse = (status: ContentfulStatusCode, code: string, message: string) =>
  new Refusal(status, code, { body: { error: { code, message } } })
