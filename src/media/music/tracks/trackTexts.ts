import { splitAtSixty } from '@/core/format/durations'

const siteCredit = /[\s_-]*[([]?\s*(chosic|pixabay|bensound|freesound)(\.com)?\s*[)\]]?\s*$/i
const audioExtension = /\.(mp3|ogg|m4a|aac|wav)$/i

const looksLikeFileName = (title: string) =>
  !/\s/.test(title.trim()) || /[-_]\S+[-_]/.test(title) || siteCredit.test(title)

/** Returns the title as it is shown: one that looks like the name of a file is tidied, any other stays as it is. */
export function cleanTrackTitle(title: string) {
  if (!looksLikeFileName(title)) return title
  const tidy = title
    .replace(audioExtension, '')
    .replace(siteCredit, '')
    .replace(/[-_]+/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()
    .replace(/\b[a-z]/g, letter => letter.toUpperCase())
  return tidy || title
}

/** Minutes and seconds, as 3:07. */
export const formatTrackDuration = splitAtSixty
