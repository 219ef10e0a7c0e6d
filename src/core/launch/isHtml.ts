/** Returns true if a page has come. Some servers answer a missing script, style or picture with one. */
export const isHtml = ({ headers }: Pick<Response, 'headers'>) => headers.get('content-type')?.startsWith('text/html')
