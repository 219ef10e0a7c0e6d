import { type Dispatch, useEffect, useRef, useState } from 'react'
import { signalTour } from '@/guides/tour/tourEngine'
import type { PageCapture } from '../pageCapture'
import type { ReaderAction } from '../state/readerState'

const giveUpMs = 8000

export interface HeldCapture {
  image: PageCapture
  page: number
}

/** Follows a capture from the end of the drag until its sheet is closed. */
export function useCapture(dispatch: Dispatch<ReaderAction>) {
  const [capture, setCapture] = useState<HeldCapture | null>(null)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])
  const say = (status: string) => dispatch({ type: 'setStatus', status })

  function awaitCapture() {
    clearTimeout(timer.current)
    say('در حال ساختن تصویر…')
    timer.current = setTimeout(say, giveUpMs, 'تصویر ساخته نشد؛ دوباره روی صفحه بکش.')
  }

  function takeCapture(image: PageCapture, page: number) {
    clearTimeout(timer.current)
    setCapture({ image, page })
    dispatch({ type: 'resetTool' })
    say('تصویر آماده شد.')
    signalTour('reader.captured')
  }

  return { capture, awaitCapture, takeCapture, clearCapture: () => setCapture(null) }
}
