import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { bridgeScript } from './bridgeScript'
import { canRunPageScripts } from './canRunPageScripts'
import { markStart, seemsEndless } from './endlessPages'
import { buildFrameDocument, viewerStyle } from './frameDocument'
import { type FrameCommand, type FrameMessage, readFrameMessage } from './frameProtocol'
import { type KeptStorage, keepFrameStorage, loadFrameStorage } from './frameStorage'
import { randomHex } from './randomHex'

/** A page that leaves as soon as it loads would be put back for ever. After this many times, its scripts stay off. */
const mostReturns = 3

/** A page whose scripts have let the app go on for so long after it was ready is not endless. */
const settlingMs = 2000

interface HtmlFrameOptions {
  sourceUrl: string | null
  /** The page's localStorage is kept under this id. With null, the page has none. */
  storageKey: string | null
  onMessage: (message: FrameMessage) => void
  onStorageUnsaved: () => void
}

interface HtmlPage {
  /** The resource's id, or the address of a page that has none. */
  identity: string
  html: string
  storage: KeptStorage | null
  isEndless: boolean
}

interface FrameDocument {
  page: HtmlPage
  frameKey: number
  /** How often the page has navigated and was put back. */
  returns: number
  channel: string
  srcDoc: string
  /** Is called when the page's scripts have let the app go on. */
  goOn?: () => void
}

let builtDocuments = 0

function buildDocument(page: HtmlPage, returns: number): FrameDocument {
  const scripts = canRunPageScripts() && returns <= mostReturns && !page.isEndless
  const channel = randomHex(16)
  const bridge = bridgeScript(channel, scripts && page.storage ? page.storage.read() : null)
  const srcDoc = buildFrameDocument(page.html, scripts, randomHex(16), bridge, viewerStyle)
  const goOn = scripts && page.storage ? markStart(page.identity) : undefined
  return { page, frameKey: ++builtDocuments, returns, channel, srcDoc, goOn }
}

async function readHtml(url: string, signal: AbortSignal) {
  const answer = await fetch(url, { signal })
  if (!answer.ok) throw new Error(`The page answered with status ${answer.status}.`)
  return answer.text()
}

/** Loads an HTML page for a sandboxed frame, and carries the messages between that frame and the viewer. */
export function useHtmlFrame({ sourceUrl, storageKey, onMessage, onStorageUnsaved }: HtmlFrameOptions) {
  const frameRef = useRef<HTMLIFrameElement>(null)
  const loadedKey = useRef(0)
  const [built, setBuilt] = useState<FrameDocument | null>(null)
  const [failedUrl, setFailedUrl] = useState<string | null>(null)
  const reportUnsaved = useLatestCallback(onStorageUnsaved)

  // A reader that was covered gets a new address for the same file. Its frame stays, and with it the student's place.
  const identity = storageKey ?? sourceUrl
  const current = built?.page.identity === identity ? built : null
  const returns = current?.returns ?? 0
  const leavesWithoutScripts = returns > mostReturns + 1
  const failed = current ? leavesWithoutScripts : sourceUrl !== null && failedUrl === sourceUrl

  const show = useEffectEvent((page: HtmlPage) => {
    if (page.html !== current?.page.html) setBuilt(buildDocument(page, 0))
  })
  useEffect(() => {
    if (!sourceUrl) return
    const leaving = new AbortController()
    Promise.all([readHtml(sourceUrl, leaving.signal), storageKey ? loadFrameStorage(storageKey) : {}])
      .then(([html, items]) => {
        if (leaving.signal.aborted) return
        const storage = storageKey ? keepFrameStorage(storageKey, items, reportUnsaved) : null
        const isEndless = storageKey !== null && seemsEndless(storageKey)
        show({ identity: storageKey ?? sourceUrl, html, storage, isEndless })
      })
      .catch(() => leaving.signal.aborted || setFailedUrl(sourceUrl))
    return () => leaving.abort()
  }, [sourceUrl, storageKey, reportUnsaved])

  const goOn = current?.goOn
  useEffect(() => goOn, [goOn])

  const leftKey = useRef(0)
  function putBack() {
    // One navigation can be noticed more than once before the next frame is drawn.
    if (!current || leftKey.current === current.frameKey) return
    leftKey.current = current.frameKey
    setBuilt(buildDocument(current.page, returns + 1))
  }

  const receive = useEffectEvent(({ source, data }: MessageEvent) => {
    if (!current || !source || source !== frameRef.current?.contentWindow) return
    const message = readFrameMessage(data, current.channel)
    if (message?.type === 'storage') current.page.storage?.change(message.changes)
    else if (message?.type === 'leaving') putBack()
    else if (message) onMessage(message)
    if (message?.type === 'ready') setTimeout(() => goOn?.(), settlingMs)
  })
  useEffect(() => {
    const listener = (event: MessageEvent) => receive(event)
    window.addEventListener('message', listener)
    return () => window.removeEventListener('message', listener)
  }, [])

  return {
    frameRef,
    frameKey: current?.frameKey ?? 0,
    srcDoc: current && !failed ? current.srcDoc : null,
    scripts: canRunPageScripts(),
    /** The page's scripts were turned off, because it kept navigating or never let the app go on. */
    scriptsStopped: returns > mostReturns || current?.page.isEndless,
    failed,
    loading: !current && !failed,
    navigatedAway: returns,
    send(command: FrameCommand) {
      // The frame's origin is opaque, so there is none that could be named.
      frameRef.current?.contentWindow?.postMessage({ ...command, channel: current?.channel }, '*')
    },
    /** The first load of a frame is that of our document. Any further one means that it has navigated. */
    onLoad() {
      if (loadedKey.current === current?.frameKey) putBack()
      else loadedKey.current = current?.frameKey ?? 0
    },
  }
}
