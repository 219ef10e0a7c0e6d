import type { z } from 'zod'

/** Parses each item by itself, and leaves out those that don't fit the schema. */
export const validItems = <Item extends z.ZodType>(schema: Item, items: readonly unknown[]): z.output<Item>[] =>
  items.flatMap(item => {
    const { success, data } = schema.safeParse(item)
    return success ? [data] : []
  })
