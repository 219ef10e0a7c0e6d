let loading: Promise<unknown> | undefined

/** Loads the math input once for the whole page. After a failure the next call tries again. */
export function loadMathInput(): Promise<unknown> {
  loading ??= import('./mathInput').catch(error => {
    loading = undefined
    throw error
  })
  return loading
}
