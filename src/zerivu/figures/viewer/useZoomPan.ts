import { useEffect, useState } from 'react'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { createZoomGestures, type ZoomOptions } from './zoomGestures'

/** Returns the refs of the stage and of the layer that its gestures move. Taking the stage away ends them. */
export function useZoomPan(options: ZoomOptions) {
  const [stage, stageRef] = useState<HTMLElement | null>(null)
  const [layer, targetRef] = useState<HTMLElement | null>(null)
  const [gestures, setGestures] = useState<ReturnType<typeof createZoomGestures> | null>(null)
  const [zoomed, setZoomed] = useState(false)
  const readOptions = useLatestCallback(() => options)
  useEffect(() => {
    if (!stage || !layer) return
    const created = createZoomGestures(stage, layer, readOptions, setZoomed)
    setGestures(created)
    return created.end
  }, [stage, layer, readOptions])
  return { stageRef, targetRef, zoomed, reset: () => gestures?.reset(), zoomBy: (by: number) => gestures?.zoomBy(by) }
}
