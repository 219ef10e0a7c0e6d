/*
 * Keeps a text scale for each resource in local storage; reading accepts only the listed steps,
 * and stepping moves along the same list.
 */
import { readText, writeText } from '@/core/storage/localStore'

const htmlScaleSteps = [0.8, 0.9, 1, 1.1, 1.25, 1.4, 1.6, 1.8, 2]

const keyOf = (resourceId: string) => `html-scale:${resourceId}`

export function readHtmlScale(resourceId: string | null) {
  const stored = resourceId ? Number(readText(keyOf(resourceId))) : 1
  return htmlScaleSteps.includes(stored) ? stored : 1
}

/** Returns the neighbouring text size, and remembers it for the resource. */
export function stepHtmlScale(resourceId: string | null, scale: number, direction: 1 | -1) {
  // Past either end the lookup is undefined, so 2 stepped up stays 2.
  const next = htmlScaleSteps[htmlScaleSteps.indexOf(scale) + direction] ?? scale
  if (resourceId) writeText(keyOf(resourceId), String(next))
  return next
}
