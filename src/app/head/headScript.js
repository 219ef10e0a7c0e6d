{
  const root = document.documentElement
  try {
    const isLow = (value, limit) => value > 0 && value <= limit
    const { userAgent, deviceMemory, hardwareConcurrency } = navigator
    const isAndroidWebView = userAgent.includes('Android') && userAgent.includes('; wv)')
    if (isAndroidWebView || isLow(deviceMemory, 4) || isLow(hardwareConcurrency, 4)) root.dataset.lowfx = ''
  } catch {}
  let dark = true
  try {
    dark = JSON.parse(localStorage.getItem('study-theme')).state.dark !== false
  } catch {}
  root.dataset.studyTheme = dark ? 'dark' : 'light'

  // If one of the first files is lost or cut off on the way, the splash would stay for ever, or the app would have no
  // looks. So the page begins again, but not before the browser has all of these files: otherwise the next page could lose
  // them too, and so on without end. What is fetched later looks after itself.
  const firstFiles = 'script[type=module], link[rel=modulepreload], body > link'
  const mostTries = 5
  const mostReloads = 3
  const reloadsKey = 'velmor.lost-start'
  let reloads = 0
  let isMending = false
  try {
    reloads = Number(sessionStorage.getItem(reloadsKey))
    sessionStorage.removeItem(reloadsKey)
  } catch {}

  const beginAgain = () => {
    try {
      sessionStorage.setItem(reloadsKey, reloads + 1)
    } catch {}
    location.reload()
  }

  const fetched = new Set()
  const fetchFirstFiles = async () => {
    // If the page fails again, what the browser or its worker has stored may be wrong: a file that was cut on the server,
    // or a page that it sent in place of one.
    const cache = reloads ? 'reload' : 'default'
    // One after another, so that on a bad line at least some arrive, and are there for the next try.
    for (const { src, href } of document.querySelectorAll(firstFiles)) {
      const url = src || href
      if (fetched.has(url)) continue
      const answer = await fetch(url, { cache })
      await answer.blob()
      // A file that is gone doesn't come back, but a newer page names the newer one.
      if (answer.status >= 500) throw answer
      fetched.add(url)
    }
  }

  const mend = async () => {
    if (isMending) return
    isMending = true
    for (let tries = 0; tries < mostTries && reloads < mostReloads; tries++) {
      await new Promise(resolve => setTimeout(resolve, tries * 5000))
      try {
        await fetchFirstFiles()
        return beginAgain()
      } catch {}
    }
    giveUp()
  }

  const giveUp = () => {
    const message = document.createElement('div')
    message.setAttribute('role', 'alert')
    message.style =
      'position:fixed;inset:0;z-index:500;display:grid;place-content:center;justify-items:center;gap:24px;padding:32px;text-align:center;line-height:2;background:var(--vm-bg);color:var(--vm-ink)'
    message.innerHTML =
      '<p>به سرور وصل نشدیم؛ اینترنتت رو چک کن و دوباره امتحان کن.</p><button type="button" style="padding:12px 24px;border:0;border-radius:99px;font:inherit;background:var(--vm-brand);color:var(--vm-on-brand)">دوباره امتحان کن</button>'
    message.lastChild.onclick = () => {
      message.remove()
      reloads = 0
      isMending = false
      mend()
    }
    document.body.append(message)
  }

  const isLost = ({ target, error }) =>
    target.matches?.('script[type=module], body > link') ||
    // A script that was cut is no element's error.
    (error instanceof SyntaxError && document.querySelector('.page-loading'))
  addEventListener('error', event => isLost(event) && mend(), true)
  addEventListener('velmor:lost-start', mend)
}
