/** Parses an absolute URL, or returns null if it is invalid. Students' older web views lack `URL.canParse`. */
export function parseUrl(address: string): URL | null {
  try {
    return new URL(address)
  } catch {
    return null
  }
}
