/** Returns a signal that aborts after the timeout, or earlier, with the caller's reason, if the caller's aborts. */
export function timeoutSignal(timeoutMs: number, caller?: AbortSignal | null): AbortSignal {
  const source = new AbortController()
  const timer = setTimeout(() => source.abort(new DOMException('timeout', 'TimeoutError')), timeoutMs)
  source.signal.addEventListener('abort', () => clearTimeout(timer))
  const follow = () => source.abort(caller?.reason)
  if (caller?.aborted) follow()
  else caller?.addEventListener('abort', follow, { once: true, signal: source.signal })
  return source.signal
}
