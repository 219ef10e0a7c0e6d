const fields = 'textarea, input:not([type="checkbox"], [type="radio"], [type="range"], [type="hidden"])'

/** Tells whether a reload would lose words or a photo that are not sent yet, or stop the music. */
export const wouldReloadCost = () =>
  Boolean(navigator.mediaSession?.metadata) ||
  [...document.querySelectorAll<HTMLInputElement | HTMLTextAreaElement>(fields)].some(field => field.value !== '')
