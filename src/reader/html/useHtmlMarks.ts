import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { FrameCommand, MarkLook, TextAnchor } from './frame/frameProtocol'
import { randomHex } from './frame/randomHex'
import { deleteHtmlMark, type HtmlMark, inTextOrder, loadHtmlMarks, saveHtmlMark } from './htmlMarks'

interface HtmlMarksOptions {
  resourceId: string | null
  /** It is null until the frame is ready, and changes whenever its document needs the marks again. */
  readyKey: string | null
  send: (command: FrameCommand) => void
  say: (text: string) => void
}

/** Keeps the marks of one resource in step between the frame and the database. */
export function useHtmlMarks({ resourceId, readyKey, send, say }: HtmlMarksOptions) {
  const [marks, setMarks] = useState<HtmlMark[]>([])
  const [isLoaded, setLoaded] = useState(false)
  const requested = useRef(new Map<string, MarkLook>())

  useEffect(() => {
    if (!resourceId || isLoaded) return
    let isWanted = true
    void loadHtmlMarks(resourceId).then(stored => {
      if (!isWanted) return
      setMarks(made => inTextOrder([...stored, ...made]))
      setLoaded(true)
    })
    return () => {
      isWanted = false
    }
  }, [resourceId, isLoaded])

  const applyAll = useEffectEvent(() =>
    send({ type: 'apply-marks', marks: marks.map(({ id, color, style, anchor }) => ({ id, color, style, anchor })) }),
  )
  useEffect(() => {
    if (readyKey && isLoaded) applyAll()
  }, [readyKey, isLoaded])

  function requestMark(look: MarkLook) {
    const id = randomHex(5)
    requested.current.set(id, look)
    send({ type: 'mark', id, ...look })
  }

  async function keepMark(id: string, anchor: TextAnchor) {
    // The page can forge "marked". If we took any id, it could fill the database or overwrite another page's marks.
    const look = requested.current.get(id)
    requested.current.delete(id)
    if (!look || !resourceId) return
    const mark = { id, resourceId, ...look, anchor, createdAt: Date.now() }
    setMarks(others => inTextOrder([...others, mark]))
    if (!(await saveHtmlMark(mark))) say('این نشانه ذخیره نشد؛ شاید حافظهٔ دستگاه پر باشد.')
  }

  async function removeMark(id: string) {
    if (!(await deleteHtmlMark(id))) return say('این نشانه پاک نشد؛ یک بار دیگر امتحان کن.')
    send({ type: 'remove-mark', id })
    setMarks(all => all.filter(mark => mark.id !== id))
  }

  return { marks, requestMark, keepMark, removeMark }
}
