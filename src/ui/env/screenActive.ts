import { createContext, useContext } from 'react'

/** False around a screen that is kept mounted but not shown. */
export const ScreenActiveContext = createContext(true)

export function useScreenActive() {
  return useContext(ScreenActiveContext)
}
