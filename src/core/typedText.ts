const fields = 'textarea, input:not([type="checkbox"], [type="radio"], [type="range"], [type="hidden"])'

const holdsWords = (field: Element | null) =>
  field?.matches(fields) === true && (field as HTMLInputElement | HTMLTextAreaElement).value !== ''

/** Tells whether there are words on the page that are not sent yet. */
export const hasTypedText = () => [...document.querySelectorAll(fields)].some(holdsWords)

/** Tells whether the student is in the middle of a text. */
export const isWriting = () => holdsWords(document.activeElement)
