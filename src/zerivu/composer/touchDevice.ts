/** On a touch device a field that keeps the focus also keeps the on-screen keyboard open. */
export const isTouchDevice = () => window.matchMedia('(pointer: coarse)').matches
