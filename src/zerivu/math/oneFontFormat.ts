import type { Plugin } from 'vite'

/**
 * Takes two of the three font formats out of the typesetter's style sheet. Every browser that runs the app reads the
 * first one, and the worker would store them all.
 */
export const oneFontFormat = (): Plugin => ({
  name: 'one-font-format',
  enforce: 'pre',
  transform: {
    filter: { id: /katex\.min\.css$/ },
    handler: css => css.replace(/,url\([^)]+\.(?:woff|ttf)\) format\("\w+"\)/g, ''),
  },
})
