import { createContext, useContext } from 'react'

export const SheetSettledContext = createContext(true)

/** Returns true while the enclosing sheet is open and has stopped moving, and always outside sheets. */
export const useSheetSettled = () => useContext(SheetSettledContext)
