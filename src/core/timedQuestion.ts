// While the student answers against a clock, nothing may cover her question by itself, be it a sheet or an update.

let open = 0

/** Is called when the student's time begins to run. Returns the function that ends it. */
export function openTimedQuestion(): () => void {
  open++
  return () => void open--
}

export const isTimedQuestionOpen = () => open > 0
