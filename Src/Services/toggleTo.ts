/**
 * Sets a value through a call that only toggles it, such as a vote. If an earlier response was
 * lost, the server's value differs from the shown one and the call toggles it the wrong way: then
 * calls once more.
 */
export async function toggleTo<Result>(
  wantedState: boolean,
  toggle: () => Promise<Result>,
  readState: (result: Result) => boolean | undefined,
): Promise<Result> {
  const result = await toggle()
  return readState(result) === !wantedState ? toggle() : result
}
