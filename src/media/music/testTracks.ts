import { type FocusTrack, focusTrackSchema } from './tracks/trackRecords'

export const makeTrack = (id: string, fields: Partial<FocusTrack> = {}): FocusTrack =>
  focusTrackSchema.parse({ id, title: id, url: `https://files.example/${id}.ogg`, ...fields })
