const parse = (version: string) =>
  version
    .match(/^(\d+)\.(\d+)\.(\d+)$/)
    ?.slice(1)
    .map(Number)

/** Returns false for text in any other form, because no release could ever reach such a version. */
export const isVersion = (text: string) => parse(text) !== undefined

/** Versions are three numbers. One that is written otherwise counts as newer if it is different at all. */
export function isNewerVersion(a: string, b: string): boolean {
  const one = parse(a)
  const other = parse(b)
  if (!one || !other) return a !== b
  const difference = one.map((number, index) => number - other[index]!).find(step => step !== 0)
  return (difference ?? 0) > 0
}
