/** On Android a new bundle whose pages can't be shown is taken back. */
export const rollBackBundle = () =>
  import('@/core/updates/switch/probation').then(
    bundle => bundle.handleFatalRenderError(),
    () => {},
  )
