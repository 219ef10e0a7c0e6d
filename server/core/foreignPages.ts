import type { MiddlewareHandler } from 'hono'
import { Refusal } from './refusal'

// A page of any other site can send this server whatever text it likes in a form, and the browser keeps the cookies of
// the answer. Before JSON the browser first asks whether that site may send it, and the server never allows it.

/**
 * Refuses a body that isn't sent as JSON. A page could otherwise send the sign-in code of its own number, and the student
 * would be signed in as somebody else.
 */
export const refuseForms: MiddlewareHandler = async (c, next) => {
  const isJson = /^application\/json\s*(;|$)/i.test(c.req.header('content-type') ?? '')
  if (!isJson && (await c.req.text())) throw new Refusal(415, 'NOT_JSON')
  return next()
}

/**
 * Refuses the calls of web pages. Browsers name the page's origin in every call that changes something, and tests call
 * from Node, which names none.
 */
export const refusePages: MiddlewareHandler = (c, next) => {
  if (c.req.header('origin')) throw new Refusal(403, 'NOT_FOR_PAGES')
  return next()
}
