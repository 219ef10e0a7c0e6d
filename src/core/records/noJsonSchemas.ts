import type { Plugin } from 'vite'

/**
 * Leaves out the part of zod that turns schemas into JSON schemas. The app never does that, but each kind of schema refers
 * to it, so it would be a fortieth of the first screen's scripts.
 */
export const noJsonSchemas = (): Plugin => ({
  name: 'no-json-schemas',
  enforce: 'pre',
  transform: {
    filter: { id: /zod\/v4\/classic\/schemas\.js$/ },
    handler: code =>
      code
        .replace(/import \* as processors from .+/, 'const processors = {};')
        .replace(
          /import \{ (create\w+JSONSchemaMethod), (create\w+JSONSchemaMethod) \} from .+/,
          'const $1 = () => {}, $2 = $1;',
        ),
  },
})
