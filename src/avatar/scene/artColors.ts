/*
 * Darkens or lightens a hex colour by moving its three channels in proportion towards 0 or 255.
 */
import { toHex } from '@/core/hex'

function mapChannels(hex: string, change: (channel: number) => number) {
  // Anything but # and six hex digits comes back unchanged, #fff included.
  if (!/^#[\da-f]{6}$/i.test(hex)) return hex
  const channels = [1, 3, 5].map(at => Math.round(change(Number.parseInt(hex.slice(at, at + 2), 16))))
  return `#${toHex(channels)}`
}

/** Towards black, by 0 to 1. */
export const shadeHex = (hex: string, amount: number) => mapChannels(hex, channel => channel * (1 - amount))

/** Towards white, by 0 to 1. */
export const tintHex = (hex: string, amount: number) => mapChannels(hex, channel => channel + (255 - channel) * amount)
