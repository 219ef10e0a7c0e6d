import 'fake-indexeddb/auto'
import { cleanup } from '@testing-library/react'
import { afterEach, beforeAll } from 'vitest'
import { loadLateParts } from '@/core/launch/latePart'

// Sheets and toasts answer at once, as they do in an app that has started.
beforeAll(loadLateParts)
afterEach(cleanup)
// The place of a tap is watched for some seconds, which would outlive the test's page.
afterEach(() => void window.dispatchEvent(new Event('pointercancel')))

const { cancel, finish } = Animation.prototype

// A browser takes the cancelling of an animation as nothing to report; the test page rejects a promise that nobody holds.
Animation.prototype.cancel = function () {
  this.finished.catch(() => {})
  cancel.call(this)
}

// A browser hands a handler its animation as `this`, and the test page doesn't.
Animation.prototype.finish = function () {
  this.onfinish = this.onfinish?.bind(this) ?? null
  finish.call(this)
}
