import { useId } from 'react'

/** The burning art has the same colours in both themes. */
export const lime = '#B8F03C'
export const yellow = '#FFC24D'
export const orange = '#FF8A3D'
export const deepOrange = '#E2632A'
export const nearWhite = '#F4F3EE'

/** Returns the suffix that keeps the gradients, masks and filters of one mark apart from those of the others. */
export const useArtSuffix = () => useId().replace(/[^a-z\d]/gi, '')
