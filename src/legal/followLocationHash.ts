function scrollToHashTarget() {
  let id = ''
  try {
    id = decodeURIComponent(location.hash.slice(1))
  } catch {
    // Somebody may have cut the address off in the middle of a character.
  }
  if (id) document.getElementById(id)?.scrollIntoView({ block: 'start', behavior: 'instant' })
}

/** Keeps the page at the section that the address names. Returns its cleanup. */
export function followLocationHash() {
  scrollToHashTarget()
  // Once more when the page's fonts and its entrance have settled.
  const timer = setTimeout(scrollToHashTarget, 120)
  window.addEventListener('hashchange', scrollToHashTarget)
  return () => {
    clearTimeout(timer)
    window.removeEventListener('hashchange', scrollToHashTarget)
  }
}
