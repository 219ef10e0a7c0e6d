import { useEffect, useState } from 'react'
import { useCollectionsVersion } from '@/books/store/collections'
import { loadBookMarks, subscribeMarks } from './marksStore'
import { syncBookMarks } from './marksSync'
import type { MarkKind, PageMark } from './pageMark'

/**
 * Returns the marks of a book, or only those of one kind. It follows changes from all windows, and syncs with the
 * server when it is mounted.
 */
export function useBookMarks(bookRef: string | null | undefined, kind?: MarkKind): PageMark[] {
  const [marks, setMarks] = useState<PageMark[]>([])
  const collections = useCollectionsVersion()
  useEffect(() => {
    if (!bookRef) return
    let latest = 0
    const load = async () => {
      const own = ++latest
      const loaded = await loadBookMarks(bookRef).catch(() => null)
      if (loaded && own === latest) setMarks(kind ? loaded.filter(mark => mark.kind === kind) : loaded)
    }
    const stop = subscribeMarks((changed, writtenKind) => {
      const isOtherKind = kind && writtenKind && writtenKind !== kind
      if (changed === bookRef && !isOtherKind) void load()
    })
    void load()
    void syncBookMarks(bookRef)
    return () => {
      latest++
      stop()
      setMarks([])
    }
  }, [bookRef, kind, collections])
  return marks
}
