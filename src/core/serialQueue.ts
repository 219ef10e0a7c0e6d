/**
 * Returns a function that runs jobs one after another, in the order they were given. Each caller gets its own job's
 * result or error, and a job that fails does not stop those behind it. A job must not await another job of the same
 * queue: both would wait for ever.
 */
export function createSerialQueue() {
  let last: Promise<unknown> = Promise.resolve()
  return <Result>(job: () => Result | Promise<Result>): Promise<Result> => {
    const turn = last.then(() => job())
    last = turn.catch(() => {})
    return turn
  }
}
