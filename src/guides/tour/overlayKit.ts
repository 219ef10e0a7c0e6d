import { latePart } from '@/core/launch/latePart'

/** The code that draws a tour. Most visits see no tour, so it comes with the first. */
export const overlayKit = latePart(() => import('./CoachOverlay'), 'use')
