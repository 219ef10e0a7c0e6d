import { createContext } from 'react'

/** True inside StepStage, which then handles the page's scrolling and transitions. */
export const StepStageContext = createContext(false)
