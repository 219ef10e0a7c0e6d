/** How long it may take to send so many bytes: a slow line carries 4 kB a second. Time limits must allow for it. */
export const sendingMs = (bytes: number) => bytes / 4
