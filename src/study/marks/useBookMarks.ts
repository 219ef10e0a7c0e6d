import { useEffect, useState } from 'react'
import { useCollectionsVersion } from '@/books/store/collections'
import { loadBookMarks, subscribeMarks } from './marksStore'
import { syncBookMarks } from './marksSync'
import type { PageMark } from './pageMark'

/** Returns the marks of a book. It follows changes from all windows, and syncs with the server when it is mounted. */
export function useBookMarks(bookRef: string | null | undefined): PageMark[] {
  const [marks, setMarks] = useState<PageMark[]>([])
  const collections = useCollectionsVersion()
  useEffect(() => {
    if (!bookRef) return
    let latest = 0
    const load = async () => {
      const own = ++latest
      const loaded = await loadBookMarks(bookRef)
      if (own === latest) setMarks(loaded)
    }
    const stop = subscribeMarks(changed => {
      if (changed === bookRef) void load()
    })
    void load()
    void syncBookMarks(bookRef)
    return () => {
      latest++
      stop()
      setMarks([])
    }
  }, [bookRef, collections])
  return marks
}
