declare module '*?frame-script' {
  /** The source of one JavaScript expression whose value is the module's exports. See frameScriptPlugin.ts. */
  const source: string
  export default source
}
