import { type FocusVideo, focusVideoSchema } from './videoRecords'

/** A video for tests, which the student has unlocked unless `url` says otherwise. */
export const makeVideo = (id: string, fields: Partial<FocusVideo> = {}): FocusVideo =>
  focusVideoSchema.parse({ id, title: id, url: `/${id}.webm`, ...fields })
