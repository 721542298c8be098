/**
 * Sets a value through a call that only toggles it, such as a vote. If an earlier response was
 * lost, the server's value differs from the shown one and the call toggles it the wrong way: then
 * calls once more.
 */
export async function turnTo<Reply>(
  wanted: boolean,
  turn: () => Promise<Reply>,
  stateIn: (reply: Reply) => boolean | undefined,
): Promise<Reply> {
  const reply = await turn()
  return stateIn(reply) === !wanted ? turn() : reply
}
