/** Opens an external URL in the Android app's in-app browser. */
export async function openInAppBrowser(url: string) {
  const { Browser } = await import('@capacitor/browser')
  await Browser.open({ url })
}
