import {
  type Dispatch,
  type RefObject,
  type SetStateAction,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import type { ChatFilePart } from '../chat/messages'
import type { QuestionScope, ReaderQuote } from '../chat/questionContext'
import type { KeptDraft } from './draft/keptDraft'
import { mostPhotos, type PhotoAttachment, photoFromReader, tooManyPhotos } from './photos'
import { joinPrepared } from './preparedText'
import { isTouchDevice } from './touchDevice'

/** The next question, as the student has prepared it so far. */
export interface ComposerBox {
  text: string
  /** What the student wrote herself, while a prepared text stands beside it as it was given. */
  own: string | undefined
  quote: ReaderQuote | null
  files: PhotoAttachment[]
  scope: QuestionScope
  /** The book that the scope belongs to, by its id in the catalogue. */
  scopeBook: number | null
  /** How many picked photos are still being read. A question that went out now would leave them behind. */
  reading: number
  setReading: Dispatch<SetStateAction<number>>
  setText: (text: string) => void
  /** Puts in a text that the student hasn't written. It joins hers, and replaces an earlier one that she left alone. */
  prepare: (text: string) => void
  setQuote: (quote: ReaderQuote | null) => void
  setFiles: (files: PhotoAttachment[]) => void
  setScope: Dispatch<SetStateAction<QuestionScope>>
  /** Empties the box after a send. */
  clear: () => void
  /** Puts back what an earlier page held, beside what is new by now. There can only be one quote and one scope. */
  restore: (draft: KeptDraft) => void
}

interface ComposerBoxInputs {
  field: RefObject<HTMLTextAreaElement | null>
  /** The book that the tutor answers from. */
  bookId: number | null
  /** A question that another screen has prepared. */
  draft?: string
  onDraftChange?: (draft: string) => void
  /** If it is undefined, the box keeps the quote itself. */
  quote?: ReaderQuote | null
  onQuoteChange?: (quote: ReaderQuote | null) => void
  /** Pictures from the reader. */
  initialFiles?: ChatFilePart[]
  onFilesChange?: (files: ChatFilePart[]) => void
  onFileError?: (text: string) => void
  /** The printed page that is open in the reader. */
  initialPage?: number | null
  initialVolume?: string | null
  onPageSpent?: () => void
}

export function useComposerBox(inputs: ComposerBoxInputs): ComposerBox {
  const { field, bookId, draft = '', initialFiles, initialPage = null, initialVolume = null } = inputs
  const [text, showText] = useState(draft)
  const [own, setOwn] = useState(draft ? '' : undefined)
  const [ownQuote, setOwnQuote] = useState<ReaderQuote | null>(null)
  const [files, showFiles] = useState(() => photosFromReader(initialFiles, initialPage))
  const [scope, setScope] = useState<QuestionScope>(() => pageOnly({ page: initialPage, resourceId: initialVolume }))
  const [reading, setReading] = useState(0)
  const quote = inputs.quote === undefined ? ownQuote : inputs.quote

  function showPrepared(prepared: string, written = own ?? text) {
    showText(joinPrepared(prepared, written))
    setOwn(written)
  }

  const [seen, setSeen] = useState({ draft, page: initialPage, volume: initialVolume, bookId })
  // While the tutor starts, its book isn't known yet.
  const scopeBook = bookId ?? seen.bookId
  const hasPageChanged = seen.page !== initialPage || seen.volume !== initialVolume
  if (seen.draft !== draft || hasPageChanged || seen.bookId !== scopeBook) {
    setSeen({ draft, page: initialPage, volume: initialVolume, bookId: scopeBook })
    if (draft && seen.draft !== draft) showPrepared(draft)
    // Chapters belong to a book. The page does too, but the reader has just set it for the new one.
    const kept = seen.bookId !== scopeBook && (scope.chapter || scope.goftar) ? pageOnly(scope) : scope
    const isNewPage = initialPage !== null && hasPageChanged
    const next = isNewPage ? { ...kept, page: initialPage, resourceId: initialVolume } : kept
    if (next !== scope) setScope(next)
  }

  // The host hands every change of the photos back as a new list, so only what isn't known yet is new.
  const knownParts = useRef(initialFiles)
  const takePhotos = useEffectEvent((parts: ChatFilePart[]) => {
    const added = parts.filter(part => !knownParts.current?.includes(part))
    addFiles(files, photosFromReader(added, initialPage))
  })
  useLayoutEffect(() => {
    if (initialFiles && !isSameList(initialFiles, knownParts.current)) takePhotos(initialFiles)
  }, [initialFiles])

  const setText = useLatestCallback((next: string) => {
    showText(next)
    setOwn(undefined)
    endDraft()
  })

  const prepare = useLatestCallback((prepared: string) => {
    showPrepared(prepared)
    endDraft()
  })

  /** The host's draft is used up with the first edit. If it stayed, the same draft couldn't be given a second time. */
  function endDraft() {
    if (draft) inputs.onDraftChange?.('')
  }

  const setQuote = useLatestCallback((next: ReaderQuote | null) => {
    setOwnQuote(next)
    inputs.onQuoteChange?.(next)
  })

  const setFiles = useLatestCallback((next: PhotoAttachment[]) => {
    showFiles(next)
    knownParts.current = next.map(({ part }) => part)
    inputs.onFilesChange?.(knownParts.current)
  })

  function addFiles(before: PhotoAttachment[], added: PhotoAttachment[]) {
    const all = [...before, ...added]
    if (all.length > mostPhotos) inputs.onFileError?.(tooManyPhotos)
    setFiles(all.slice(0, mostPhotos))
  }

  const clear = useLatestCallback(() => {
    setText('')
    setFiles([])
    setQuote(null)
    setScope({})
    if (initialPage !== null) inputs.onPageSpent?.()
    // At a computer the next question is typed at once.
    if (isTouchDevice()) field.current?.blur()
  })

  const restore = useLatestCallback((kept: KeptDraft) => {
    if (!text) {
      showText(kept.text)
      setOwn(kept.own)
    } else if (own === '') showPrepared(text, kept.own ?? kept.text)
    else setText([kept.text, text].filter(Boolean).join('\n'))
    if (!quote && kept.quote) setQuote(kept.quote)
    if (kept.files.length) addFiles(kept.files, files)
    if (Object.keys(scope).length) return
    setScope(kept.scope)
    setSeen({ ...seen, bookId: kept.scopeBook })
  })

  return {
    ...{ text, own, quote, files, scope, scopeBook, reading },
    ...{ setReading, setText, prepare, setQuote, setFiles, setScope, clear, restore },
  }
}

const photosFromReader = (parts: ChatFilePart[] = [], page: number | null) =>
  parts.map(part => photoFromReader(part, page))

const isSameList = (one: readonly unknown[], other: readonly unknown[] = []) =>
  one.length === other.length && one.every((item, index) => item === other[index])

/** What is left of a scope when the student begins something new at the same place. */
export const pageOnly = ({ page, resourceId }: QuestionScope): QuestionScope =>
  page == null ? {} : { page, resourceId }
