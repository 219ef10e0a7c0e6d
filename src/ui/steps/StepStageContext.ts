import { createContext } from 'react'

/** True inside StepStage, which then scrolls and moves the page. */
export const StepStageContext = createContext(false)
