import { ShellError, type ShellPlugin } from '../plugin'

/** No message comes; a test answers `retrieveSms` with the one it sends. */
export default (): ShellPlugin => ({
  name: 'AndroidSmsRetriever',
  methods: {
    retrieveSms: () => {
      throw new ShellError('No message came in time.', 'TIMEOUT')
    },
  },
})
