import { hasNativeShare, openNativeShare } from '@/core/android/nativeShare'

type ShareResult = 'shared' | 'cancelled' | 'copied' | 'failed'

interface ShareContent {
  title: string
  text: string
  url: string
}

/** Through the shell's share sheet, else the browser's, else by copying. Callers tell the student of a copy. */
export async function shareContent({
  dialogTitle,
  ...content
}: ShareContent & { dialogTitle?: string }): Promise<ShareResult> {
  if (hasNativeShare()) {
    try {
      await openNativeShare({ ...content, dialogTitle: dialogTitle ?? content.title })
      return 'shared'
    } catch (error) {
      if (error instanceof Error && /cancel/i.test(error.message)) return 'cancelled'
    }
  }
  return shareViaWeb(content)
}

export async function shareViaWeb(content: ShareContent): Promise<ShareResult> {
  if (navigator.share) {
    try {
      await navigator.share(content)
      return 'shared'
    } catch (error) {
      if (error instanceof DOMException && error.name === 'AbortError') return 'cancelled'
    }
  }
  return (await copyText(`${content.text}\n${content.url}`)) ? 'copied' : 'failed'
}

export async function copyText(text: string) {
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
    return copyBySelection(text)
  }
}

/** For browsers and insecure pages without a clipboard of their own. */
function copyBySelection(text: string) {
  const area = document.createElement('textarea')
  area.value = text
  area.readOnly = true
  area.style.cssText = 'position: fixed; top: 0; opacity: 0'
  document.body.append(area)
  try {
    area.select()
    return document.execCommand('copy')
  } catch {
    return false
  } finally {
    area.remove()
  }
}
