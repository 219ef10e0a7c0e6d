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
}
