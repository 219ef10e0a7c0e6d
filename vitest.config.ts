import react from '@vitejs/plugin-react'
import { defineConfig } from 'vitest/config'

const shared = { resolve: { tsconfigPaths: true }, plugins: [react({ compiler: true })] }

export default defineConfig({
  test: {
    projects: [
      {
        ...shared,
        test: {
          name: 'rules',
          include: ['src/**/*.test.ts'],
          environment: 'node',
          setupFiles: ['fake-indexeddb/auto'],
          env: { TZ: 'Asia/Tehran' },
          // Loading the modules anew for each file takes most of the time of these tests, and rules keep no state.
          isolate: false,
        },
      },
      {
        ...shared,
        test: {
          name: 'server',
          include: ['server/**/*.test.ts', 'scripts/**/*.test.ts', 'simulation/**/*.test.ts'],
          environment: 'node',
          testTimeout: 20_000,
        },
      },
      {
        ...shared,
        test: {
          name: 'page',
          include: ['src/**/*.test.tsx'],
          environment: 'happy-dom',
          setupFiles: ['src/testSetup.ts'],
          env: { TZ: 'Asia/Tehran' },
          testTimeout: 20_000,
          // A test that loads the app's modules anew, as for a second window, gives it a Capacitor of its own too.
          server: { deps: { inline: ['@capacitor/core'] } },
        },
      },
      {
        ...shared,
        test: {
          name: 'browser',
          include: ['e2e/**/*.test.ts'],
          environment: 'node',
          globalSetup: ['e2e/support/build.ts'],
          testTimeout: 120_000,
          hookTimeout: 120_000,
          // A page draws with the processor here, so more browsers at once only make each of them too slow.
          maxWorkers: 4,
          expect: { poll: { timeout: 10_000 } },
          // A busy machine can hold a page up for longer than any wait, and a page that updates itself can reload in the
          // middle of a question. A wrong value fails at once.
          retry: { count: 1, condition: /Timeout|timed out|context was destroyed|another navigation|ERR_ABORTED/ },
        },
      },
    ],
  },
})
