import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { runWhenIdle } from '@/core/time/idle'
import { fetchStudyRoomHere } from '../authApi'

/** How many students are in the study room now, once the page itself has been drawn. */
export function useStudyRoomHere() {
  const [drawn, setDrawn] = useState(false)
  useEffect(() => runWhenIdle(() => setDrawn(true), { quietMs: 0 }), [])
  return useQuery({
    queryKey: ['auth', 'room-pulse'],
    queryFn: fetchStudyRoomHere,
    enabled: drawn,
    staleTime: 60_000,
    retry: false,
  }).data
}
