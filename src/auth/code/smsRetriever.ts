import { registerPlugin } from '@capacitor/core'

interface SmsRetrieverPlugin {
  /** Waits for the next SMS that is meant for the app. Fails when none comes in time. */
  retrieveSms(): Promise<{ message: string }>
}

/** The shell's own plugin. Its call fails in a browser. */
export const SmsRetriever = registerPlugin<SmsRetrieverPlugin>('AndroidSmsRetriever')
