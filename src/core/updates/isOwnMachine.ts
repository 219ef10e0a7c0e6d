/** True for a page that the developer's own machine serves. */
export const isOwnMachine = () =>
  ['localhost', '127.0.0.1', '::1'].includes(location.hostname.toLowerCase().replace(/^\[|\]$/g, ''))
