import 'fake-indexeddb/auto'
import { cleanup } from '@testing-library/react'
import { afterEach, beforeAll } from 'vitest'
import { loadLateParts } from '@/core/launch/latePart'

// Sheets and toasts answer at once, as they do in an app that has started.
beforeAll(loadLateParts)
afterEach(cleanup)
