import type { Call } from '../frame/call'
import type { Frame } from '../frame/frame'
import { Refusal } from '../frame/refusal'
import { noticesOf, showNotice } from './notices'

const ownNotices = ({ world, me }: Call) => noticesOf(world).where(({ to }) => to === me.id)

function ownNotice(call: Call) {
  const notice = noticesOf(call.world).get(call.param('id'))
  if (notice.to !== call.me.id) throw new Refusal(404, 'This notification is not available.')
  return notice
}

export function register(server: Frame) {
  server.get('/notifications', (call) =>
    call.paged(ownNotices(call).reverse()).map((notice) => showNotice(call.world, notice)),
  )
  server.get('/notifications/unread-count', (call) => ({
    count: ownNotices(call).filter(({ is_read }) => !is_read).length,
  }))
  server.patch('/notifications/read-all', (call) => {
    for (const notice of ownNotices(call)) notice.is_read = true
  })
  server.patch('/notifications/:id/read', (call) => {
    ownNotice(call).is_read = true
  })
  server.delete('/notifications/:id', (call) => {
    noticesOf(call.world).remove(ownNotice(call))
  })
}
