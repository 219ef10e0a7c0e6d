// Build-time settings. Vite fills in import.meta.env; it is undefined when the local API server imports this file.
const env: Partial<Record<string, string>> = import.meta.env ?? {}

export const settings = {
  /** Origin of the API; empty for the page's own. */
  apiBase: env.VITE_API_BASE ?? '',
  /** Host whose links the Android app opens itself. */
  webHost: env.VITE_WEB_HOST ?? 'app.velmor.example',
  webAddress: env.VITE_WEB_ADDRESS ?? 'https://app.velmor.example',
  siteAddress: env.VITE_SITE_ADDRESS ?? 'https://velmor.example',
  androidPackage: env.VITE_ANDROID_PACKAGE ?? 'example.velmor.app',
  /** The app's pages on the two stores; empty for the usual address of the package. */
  bazaarPage: env.VITE_BAZAAR_PAGE ?? '',
  myketPage: env.VITE_MYKET_PAGE ?? '',
  baleLink: env.VITE_BALE_LINK ?? 'https://ble.ir/velmor_support',
  baleHandle: env.VITE_BALE_HANDLE ?? '@velmor_support',
  /** The distribution channel: direct, bazaar or myket. Anything else counts as unset. */
  channel: env.VITE_CHANNEL ?? '',
  /** Origin of the outside handout editor, which alone may receive its token; empty for the page's own. */
  handoutEditorOrigin: env.VITE_HANDOUT_EDITOR_ORIGIN ?? '',
  /** Origin of the pictures of emoji; empty to show the characters themselves. */
  emojiOrigin: env.VITE_EMOJI_ORIGIN ?? '',
  /** The Android app takes new web bundles over the air, unless this is "off". */
  overTheAir: env.VITE_OVER_THE_AIR !== 'off',
  /** Plays the stages of an update at the start, for looking at them: offline, native, download or slow. */
  launchPreview: env.VITE_LAUNCH_PREVIEW ?? '',
  /** The project at the session-replay service, where its scripts come from, and where a recording is watched. */
  replayProject: env.VITE_REPLAY_PROJECT ?? '',
  replayScripts: env.VITE_REPLAY_SCRIPTS ?? '',
  replayPlayer: env.VITE_REPLAY_PLAYER ?? '',
  /** The error collector's address with the project's public key. */
  collectorAddress: env.VITE_COLLECTOR_ADDRESS ?? '',
}
