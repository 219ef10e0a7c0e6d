import type { ShellPlugin } from '../plugin'

export default (): ShellPlugin => ({
  name: 'App',
  methods: {
    getInfo: () => ({ id: 'example.velmor.app', name: 'ولمور', version: '2.0.5', build: '205' }),
    getState: () => ({ isActive: true }),
    // There is no launch URL when the student opens the app from its icon.
    getLaunchUrl: () => undefined,
    toggleBackButtonHandler: () => {},
    minimizeApp: () => {},
    exitApp: () => {},
  },
})
