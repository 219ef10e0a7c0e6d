// The one entry point for usage events and tags. Nothing collects them yet, so nothing is queued or sent.

export function trackEvent(_name: string) {}

/** Tracks an event that also marks the student's session as worth reviewing. */
export function trackImportantEvent(_name: string) {}

export function setTelemetryTag(_key: string, _value: string) {}

export function reportApiFailure(_path: string, _status: number, _requestId?: string) {}

export function reportApiSlow(_path: string, _elapsedMs: number) {}

export function captureError(_error: unknown, _place: string) {}
