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

  // If the app's first script or the styles are lost on the way, the splash would stay for ever, or the app would have no
  // looks. So the page begins again once the file can be had. Late parts, whose links are in the head, look after themselves.
  const beginAgain = file =>
    setTimeout(
      () =>
        fetch(file, { cache: 'reload' }).then(
          ({ status }) => (status < 500 ? location.reload() : beginAgain(file)),
          () => beginAgain(file),
        ),
      5000,
    )
  addEventListener(
    'error',
    ({ target }) => target.matches?.('script[type=module], body > link') && beginAgain(target.src || target.href),
    true,
  )
}
