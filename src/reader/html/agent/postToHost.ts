import { frameSource } from '../frame/frameLimits'
import type { FrameLink, FrameMessage, FrameRect } from '../frame/frameProtocol'

// The files of this folder run inside the sandboxed frame. All that they import is copied into its document.

export type Post = (message: FrameMessage) => void

/** It is read before the page's scripts run, because a global `var parent` of theirs would replace it. */
export const hostWindow = window.parent

export const createPost =
  ({ channel, parentOrigin }: FrameLink): Post =>
  message => {
    try {
      hostWindow.postMessage({ ...message, source: frameSource, channel }, parentOrigin)
    } catch {}
  }

export function rectOf(target: Element | Range): FrameRect {
  const { left, top, width, height } = target.getBoundingClientRect()
  return { x: left, y: top, w: Math.max(0, width), h: Math.max(0, height) }
}
