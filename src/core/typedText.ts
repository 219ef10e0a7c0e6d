const fields = 'textarea, math-field, input:not([type="checkbox"], [type="radio"], [type="range"], [type="hidden"])'

const holdsWords = (field: Element | null) =>
  field?.matches(fields) === true && (field as HTMLInputElement | HTMLTextAreaElement).value !== ''

/** Tells whether there are words on the page that are not sent yet. Notes are saved as they are typed. */
export const hasTypedText = () => [...document.querySelectorAll(fields)].some(holdsWords)

/** Tells whether the student is in the middle of a text, or of a drawing in a note. */
export function isWriting() {
  const { activeElement } = document
  return holdsWords(activeElement) || Boolean(activeElement?.closest('[contenteditable="true"]'))
}
