import { cutOff, member, newcomer } from '../people.mjs'

/** Measures the start of the app, until the first content shows. */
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
