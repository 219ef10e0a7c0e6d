import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { followFocusRound } from './store/followFocusRound'

/** Lets the music follow the focus rounds for as long as it is mounted. It renders nothing. */
export function MusicFollowsTimer() {
  const client = useQueryClient()
  useEffect(() => followFocusRound(client), [client])
  return null
}
