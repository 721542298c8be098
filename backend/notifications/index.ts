/*
 * Adds the routes that list, count, mark as read and delete the caller's notifications. They work
 * on the records themselves, and each one first checks that `to` is the caller.
 */
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { HttpError } from '../frame/httpError'
import { noticesOf, serializeNotice } from './notices'

const noticesOfCaller = ({ state, me }: Call) => noticesOf(state).where(({ to }) => to === me.id)

function findOwnNotice(call: Call) {
  const notice = noticesOf(call.state).get(call.param('id'))
  // Same status and text as for an unknown id, so the answer doesn't reveal that someone else's
  // notification exists.
  if (notice.to !== call.me.id) throw new HttpError(404, 'This notification is not available.')
  return notice
}

export function register(server: ApiServer) {
  // Records come oldest first, so they are reversed before paging. `where` returns a new array,
  // which leaves the stored order alone.
  server.get('/notifications', (call) =>
    call
      .paginate(noticesOfCaller(call).reverse())
      .map((notice) => serializeNotice(call.state, notice)),
  )
  server.get('/notifications/unread-count', (call) => ({
    count: noticesOfCaller(call).filter(({ is_read }) => !is_read).length,
  }))
  server.patch('/notifications/read-all', (call) => {
    for (const notice of noticesOfCaller(call)) notice.is_read = true
  })
  server.patch('/notifications/:id/read', (call) => {
    findOwnNotice(call).is_read = true
  })
  server.delete('/notifications/:id', (call) => {
    noticesOf(call.state).remove(findOwnNotice(call))
  })
}
