import { createContext } from 'react'

/** False around a screen that is kept mounted but not shown. Whatever it loads late is then fetched for later. */
export const ScreenActiveContext = createContext(true)
