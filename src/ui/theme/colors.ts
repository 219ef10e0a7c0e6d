// Colours here are always six-digit: #RRGGBB.

/** Check a colour with this before giving it to the functions below, if it comes from the server or from storage. */
export const isHexColor = (color: string) => /^#[0-9a-f]{6}$/i.test(color)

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
