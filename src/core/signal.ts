/** A promise with a value that is given from outside, once. Later values have no effect. */
export function createSignal<Value = void>() {
  let give: (value: Value) => void = () => {}
  const given = new Promise<Value>(resolve => {
    give = resolve
  })
  return { given, give }
}
