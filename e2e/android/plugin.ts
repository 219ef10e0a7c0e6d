/**
 * A stand-in for one plugin of the Android shell. Its methods run in the test's process, so their state survives a page
 * reload, as it does on a phone.
 */
export interface ShellPlugin {
  name: string
  // biome-ignore lint/suspicious/noExplicitAny: each method knows its own options
  methods: Record<string, (options: any) => unknown>
}

/** A failure as the shell reports it: the app's code sees the code and the message. */
export class ShellError extends Error {
  constructor(
    message: string,
    public code = 'UNAVAILABLE',
  ) {
    super(message)
  }
}
