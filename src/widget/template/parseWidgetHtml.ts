/** Parses a template without loading or running anything in it. */
export const parseWidgetHtml = (html: string) =>
  // The tag keeps a leading style element in the body. The parser would otherwise move it to the head.
  new DOMParser().parseFromString(`<!doctype html><body>${html}`, 'text/html').body
