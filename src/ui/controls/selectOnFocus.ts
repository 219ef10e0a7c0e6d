/**
 * The ref of a field whose text is replaced by typing, such as a page number. It selects the text when the field gets
 * the focus. A click in a field that has it puts the cursor there, as in any other.
 */
export function selectOnFocus(field: HTMLInputElement) {
  const stop = new AbortController()
  const options = { signal: stop.signal }
  let isEntering = false
  field.addEventListener('focus', () => field.select(), options)
  field.addEventListener('pointerdown', () => void (isEntering = document.activeElement !== field), options)
  field.addEventListener(
    'mouseup',
    event => {
      if (!isEntering) return
      // WebKit puts the cursor beside the text on the press, or into it on the release. What was dragged over stays.
      event.preventDefault()
      if (field.selectionStart === field.selectionEnd) field.select()
    },
    options,
  )
  return () => stop.abort()
}
