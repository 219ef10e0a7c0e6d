/** Reads the version of the installed Android app, which is not that of the web bundle. `code` is its build number. */
export async function readAppInfo() {
  const { App } = await import('@capacitor/app')
  const { version, build } = await App.getInfo()
  return { version, code: Number.parseInt(build, 10) || 0 }
}
