import { member } from '../people.mjs'

const MINUTE_MS = 60_000

/** Counts the requests of an app that is started and then not used. */
export default async function data(createPhone) {
  const phone = createPhone({
    ...member,
    answers: {
      ...member.answers,
      '/chats/unread-count': { count: 0 },
      '/chats': { chats: [] },
    },
  })
  const start = await phone.count(async () => {
    await phone.open()
    await phone.wait(MINUTE_MS)
  })
  const idle = await phone.count(() => phone.wait(10 * MINUTE_MS))
  const requestsOf = ({ requests, why }) => ({ requests, why: why.slice(0, requests) })
  return { 'the first minute': requestsOf(start), 'ten idle minutes': requestsOf(idle) }
}
