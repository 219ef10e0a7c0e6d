import { fireEvent } from '@testing-library/react'

/** A finger's tap, as on an iPhone, which counts no taps. */
export function tap(target: Element, clientX = 100) {
  fireEvent.pointerDown(target, { clientX })
  fireEvent.click(target, { detail: 1, clientX })
}
