import { z } from 'zod'
import { settings } from '@/core/settings'
import type { NewHandoutAiToken } from './handoutAiApi'

// What the connect page and the editor that opened it tell each other.

const labelKey = 'velmor:jozve-connect'
const storedSchema = z.object({ label: z.string() })

const tidyLabel = (text: string) => [...text.replace(/\s+/g, ' ').trim()].slice(0, 120).join('') || 'جزوه'

/**
 * Returns the handout's title. The way back from sign-in loses the address's query, so the title is also stored for this
 * window and read from there when the address has none.
 */
export function takeHandoutLabel() {
  const query = new URLSearchParams(location.search)
  const given = query.has('label') || query.has('jozve') ? tidyLabel(query.get('label') ?? '') : null
  try {
    if (given) sessionStorage.setItem(labelKey, JSON.stringify({ label: given }))
    return given ?? tidyLabel(storedSchema.parse(JSON.parse(sessionStorage.getItem(labelKey) ?? 'null')).label)
  } catch {
    return given ?? tidyLabel('')
  }
}

/**
 * Posts the token to the window that opened this one, and returns false if there is none. Any site can open this page, so
 * the message is addressed to the editor's origin, and the browser delivers it to no other. A
 * `Cross-Origin-Opener-Policy` header on this page would cut the link to the opener.
 */
export function sendKeyToEditor({ token, expiresAt }: NewHandoutAiToken, name: string) {
  const editor: Window | null = window.opener
  if (!editor || editor.closed) return false
  try {
    // Parsing the setting as a URL also rejects "*".
    const { origin } = new URL(settings.handoutEditorOrigin || location.origin)
    editor.postMessage({ type: 'velmor:jozve-key', token, name, expiresAt }, origin)
    return true
  } catch {
    return false
  }
}
