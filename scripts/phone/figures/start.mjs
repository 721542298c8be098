import { cutOff, member, newcomer } from '../people.mjs'

/** From the press on the icon to the first words that count. */
export default async function start(take) {
  const starts = {
    'the first start': newcomer,
    'a start with a session': member,
    'a start without a network': cutOff,
  }
  const costs = {}
  for (const [name, person] of Object.entries(starts)) {
    const phone = take(person)
    costs[name] = await phone.count(() => phone.open())
  }
  return costs
}
