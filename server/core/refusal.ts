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
