/**
 * For calls that only turn something round, such as a vote. When an earlier answer got lost, the
 * server holds the contrary of what the person sees: the call then undoes what they want, says so,
 * and is made once more.
 */
export async function turnTo<Reply>(
  wanted: boolean,
  turn: () => Promise<Reply>,
  stateIn: (reply: Reply) => boolean | undefined,
): Promise<Reply> {
  const reply = await turn()
  return stateIn(reply) === !wanted ? turn() : reply
}
