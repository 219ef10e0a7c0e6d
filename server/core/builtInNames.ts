import type { MiddlewareHandler } from 'hono'
import { Refusal } from './refusal'

// The state is made of plain objects that ids index. An id such as "constructor" would reach a built-in there, which
// all students share. Such ids are turned away here for every area: in addresses by the middleware, and in bodies by
// `readBody`.

const isBuiltIn = (name: unknown) => typeof name === 'string' && name in Object.prototype

/** The fields whose text names a record. Any other text, such as a note, may say what it likes. */
const idField = /(^|_)(id|ref|key|code|slug|volume)s?$/

/** Returns true if a JSON value has the name of a built-in as a key or as an id, at any depth. */
export function namesBuiltIn(value: unknown, field = ''): boolean {
  if (Array.isArray(value)) return value.some(item => namesBuiltIn(item, field))
  if (typeof value !== 'object' || value === null) return idField.test(field) && isBuiltIn(value)
  return Object.entries(value).some(([key, item]) => isBuiltIn(key) || namesBuiltIn(item, key))
}

export const refuseBuiltInNames: MiddlewareHandler = (c, next) => {
  if (c.req.path.split('/').some(isBuiltIn) || namesBuiltIn(c.req.queries())) throw new Refusal(404, 'NOT_FOUND')
  return next()
}
