/** Returns the queue's indexes in the order in which they play. When shuffled, `first` leads and the rest is random. */
export function playOrder(length: number, shuffle: boolean, first: number) {
  const order = Array.from({ length }, (_, index) => index)
  if (!shuffle || !length) return order
  order.splice(first, 1)
  for (let last = order.length - 1; last > 0; last--) {
    const pick = Math.floor(Math.random() * (last + 1))
    const moved = order[last]!
    order[last] = order[pick]!
    order[pick] = moved
  }
  return [first, ...order]
}
