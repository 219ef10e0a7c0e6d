import { createContext, useContext } from 'react'

/** Holds the function that opens the study room. Without a provider, nothing opens. */
export const StudyRoomOpener = createContext(() => {})

export const useStudyRoomOpener = () => useContext(StudyRoomOpener)
