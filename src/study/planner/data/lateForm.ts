/** Waits until a late sheet can continue what was left of its form, which needs its first state at once. */
export async function withKnownForms<Sheet>(fetching: Promise<Sheet>): Promise<Sheet> {
  const [sheet, { whenFormsKnown }] = await Promise.all([fetching, import('./unsavedForms')])
  await whenFormsKnown
  return sheet
}
