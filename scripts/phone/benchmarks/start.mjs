import { member, newcomer, offlineMember } from '../people.mjs'

/** Measures the start of the app, until the first content shows. */
export default async function start(createPhone) {
  const starts = {
    'the first start': newcomer,
    'a start with a session': member,
    'a start without a network': offlineMember,
  }
  const costs = {}
  for (const [name, person] of Object.entries(starts)) {
    const phone = createPhone(person)
    costs[name] = await phone.count(() => phone.open())
  }
  return costs
}
