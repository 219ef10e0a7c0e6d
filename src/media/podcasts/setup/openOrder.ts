import { z } from 'zod'
import { randomId } from '@/core/randomId'
import { readStored, removeStored, writeStored } from '@/core/storage/localStore'

const key = 'velmor.podcasts.order.v1'

/** The order that has had no definite answer yet. It is stored because a phone may close the page while it waits. */
let open = readStored(key, z.object({ order: z.string(), requestId: z.string() }))

/** The server charges once for each request id, so the same order keeps its id until there is a definite answer. */
export function orderRequestId(order: string) {
  if (open?.order !== order) {
    open = { order, requestId: randomId() }
    writeStored(key, open)
  }
  return open.requestId
}

export function closeOrder() {
  open = null
  removeStored(key)
}
