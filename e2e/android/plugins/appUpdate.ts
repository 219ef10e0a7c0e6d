import type { ShellPlugin } from '../plugin'

/** Installed directly, from no store. */
export default (): ShellPlugin => ({
  name: 'AppUpdate',
  methods: {
    getInstallSource: () => ({ store: null, installer: null }),
    openStore: () => {},
    downloadUpdate: () => {},
    downloadAndInstall: () => {},
    installDownloaded: () => {},
  },
})
