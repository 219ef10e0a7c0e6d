/** Shows an outside address inside the Android app. */
export async function openInAppBrowser(url: string) {
  const { Browser } = await import('@capacitor/browser')
  await Browser.open({ url })
}
