/*
 * Answers a write with a cache address made from its path, and stores nothing.
 */
import type { ShellPlugin } from '../plugin'

export default (): ShellPlugin => ({
  name: 'Filesystem',
  methods: { writeFile: ({ path }) => ({ uri: `file:///cache/${path}` }), appendFile: () => ({}) },
})
