import type { Context } from 'hono'
import type { z } from 'zod'
import { namesBuiltIn } from './builtInNames'
import { Refusal } from './refusal'

/** The call's JSON body, held to its schema. An empty body reads as an empty record. */
export async function readBody<Schema extends z.ZodType>(c: Context, schema: Schema, code = 'INVALID_REQUEST') {
  const text = await c.req.text()
  let body: unknown = {}
  try {
    if (text) body = JSON.parse(text)
  } catch {
    throw new Refusal(400, 'INVALID_JSON')
  }
  const read = schema.safeParse(body)
  if (!read.success || namesBuiltIn(read.data)) throw new Refusal(422, code)
  return read.data as z.output<Schema>
}
