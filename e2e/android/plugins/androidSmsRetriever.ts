import { ShellError, type ShellPlugin } from '../plugin'

/** By default no SMS arrives. To deliver one, a test overrides `retrieveSms` with `shell.answer`. */
export default (): ShellPlugin => ({
  name: 'AndroidSmsRetriever',
  methods: {
    retrieveSms: () => {
      throw new ShellError('No message came in time.', 'TIMEOUT')
    },
  },
})
