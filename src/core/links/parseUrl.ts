/** An absolute address taken apart; null for a text that is none. Web views that students have lack `URL.canParse`. */
export function parseUrl(address: string): URL | null {
  try {
    return new URL(address)
  } catch {
    return null
  }
}
