// Colours here are always six-digit: #RRGGBB.

function channelsOf(hex: string) {
  return [1, 3, 5].map(at => Number.parseInt(hex.slice(at, at + 2), 16))
}

/** "184 240 60", to stand inside rgb() with an alpha. */
export function hexToRgbChannels(hex: string) {
  return channelsOf(hex).join(' ')
}

export function hexAlpha(hex: string, alpha: number) {
  return `rgb(${hexToRgbChannels(hex)} / ${Math.round(alpha * 1000) / 10}%)`
}

/** `weight` is the part of the first colour, 0 to 1. */
export function mixHex(a: string, b: string, weight: number) {
  const other = channelsOf(b)
  return `rgb(${channelsOf(a)
    .map((channel, i) => Math.round(channel * weight + other[i]! * (1 - weight)))
    .join(' ')})`
}
