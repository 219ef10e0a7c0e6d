import { create } from 'zustand'

/** How long a locked video can be watched before it is bought. */
export const videoTrialMs = 15_000

export interface VideoTrial {
  id: string
  /** When the trial ends, in ms. */
  until: number
}

interface BackdropSheetState {
  open: boolean
  /** The sheet has opened by itself, to show that there are backdrops. */
  intro: boolean
  /** The locked video whose details the sheet shows. */
  asking: string | null
  /** A trial that has run out stays here until it is cleared. */
  trial: VideoTrial | null
}

export const useBackdropSheetState = create<BackdropSheetState>(() => ({
  open: false,
  intro: false,
  asking: null,
  trial: null,
}))
const { setState } = useBackdropSheetState

export const openBackdropSheet = ({ intro = false, asking = null }: { intro?: boolean; asking?: string | null } = {}) =>
  setState({ open: true, intro, asking })

/** A trial goes on behind the closed sheet. */
export const closeBackdropSheet = () => setState({ open: false, intro: false })

export const startVideoTrial = (id: string, now = Date.now()) =>
  setState({ asking: id, trial: { id, until: now + videoTrialMs } })

/** Ends the trial and leaves the video's details. */
export const endVideoTrial = () => setState({ asking: null, trial: null })

/** Ends the trial and keeps the video's details. */
export const clearVideoTrial = () => setState({ trial: null })

export const activeTrialVideoId = (trial: VideoTrial | null, now = Date.now()) =>
  trial && trial.until > now ? trial.id : null
