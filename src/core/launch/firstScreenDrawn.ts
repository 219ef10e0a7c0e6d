import { createSignal } from '../signal'

/** Resolves when the first whole screen has been drawn: a tab, a page, or one of the sign-in. */
export const firstScreenDrawn = createSignal()
