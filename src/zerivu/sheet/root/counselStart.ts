import { counselHorizons, counselStarters } from '../../chat/tutorTables'

interface CounselStart {
  text: string
  /** The student adds a photo before sending. */
  photo: boolean
  /** A plan needs a goal. */
  plans: boolean
}

/** Returns what a button of the counsel welcome asks for, by its id with "counsel-" before it. */
export function counselStartOf(buttonId: string): CounselStart | null {
  const is = ({ id }: { id: string }) => `counsel-${id}` === buttonId
  const horizon = counselHorizons.find(is)
  if (horizon) return { text: horizon.text, photo: false, plans: true }
  const starter = counselStarters.find(is)
  if (!starter) return null
  const { id, text } = starter
  return { text, photo: id === 'report', plans: id === 'plan' || id === 'today' }
}
