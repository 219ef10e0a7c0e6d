import type { ShellPlugin } from '../plugin'

/** Reports an app that was installed directly, not from a store. */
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
