import { createContext, type ReactNode, use, useRef, useState } from 'react'

/** Who goes from row to row, also with a look at each, mostly takes less than this from one to the next. */
const stillMs = 2000

const IsStillContext = createContext(false)

/** While the student taps in it, and for a moment longer, everything in it that asks `useStill` stays where it is. */
export function StillArea({ children }: { children: ReactNode }) {
  const [isStill, setStill] = useState(false)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)

  function keepStill() {
    setStill(true)
    clearTimeout(timer.current)
    timer.current = setTimeout(setStill, stillMs, false)
  }
  return (
    <IsStillContext value={isStill}>
      <div className="contents" onClickCapture={keepStill}>
        {children}
      </div>
    </IsStillContext>
  )
}

/**
 * For what decides which rows a list has, and in which order. Returns it as it was when the student began to tap in the
 * area, so that no row that leaves or moves after a tap puts another one under the next tap. A row has to show by itself
 * what its tap has done. The value must come from props or state.
 */
export function useStill<Value extends object>(value: Value) {
  const isStill = use(IsStillContext)
  const [kept, setKept] = useState(value)
  if (!isStill && kept !== value) setKept(value)
  return isStill ? kept : value
}
