/** A signal that fires after the given time, or with the caller's signal and its reason. */
export function timeoutSignal(milliseconds: number, caller?: AbortSignal | null): AbortSignal {
  const source = new AbortController()
  const timer = setTimeout(() => source.abort(new DOMException('timeout', 'TimeoutError')), milliseconds)
  source.signal.addEventListener('abort', () => clearTimeout(timer))
  const follow = () => source.abort(caller?.reason)
  if (caller?.aborted) follow()
  else caller?.addEventListener('abort', follow, { once: true, signal: source.signal })
  return source.signal
}
