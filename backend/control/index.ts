/*
 * Registers the calls under /control that steer a running server: resetting its data, opening or
 * ending sessions, sending pushes and notices, planting faults and editing records. A handler
 * returns a plain value or throws an `HttpError`, and the server turns either one into the reply.
 * Calls about a person look that person up in the current state by the field "person". Nothing is
 * kept here between calls.
 */
import { startSession } from '../auth/signIn'
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { HttpError } from '../frame/httpError'
import { type NoticeFields, notify, serializeNotice } from '../notifications/notices'
import { peopleOf } from '../state/people'
import { sessionsOf } from '../state/sessions'
import { settingsOf } from '../state/settings'
import { changeSettings } from './changeSettings'

const readPerson = (call: Call) => peopleOf(call.state).get(call.required('person'))

export function register(server: ApiServer) {
  server.control('POST', '/reset', (call) =>
    server.reset({ posts: call.number('posts'), chats: call.number('chats') }),
  )

  server.control('POST', '/sign-in', (call) => {
    const person = readPerson(call)
    // An empty `deviceId` takes the fallback too: "u-nabila" signs in on "control-u-nabila", so
    // repeated sign-ins without an id share one.
    const deviceId = call.text('deviceId') || `control-${person.user_id}`
    const device = { deviceId, deviceName: 'Test phone', platform: 'Android' }
    return startSession(call.state, person, { ...device, ipAddress: call.request.ip })
  })

  server.control('POST', '/expire', (call) => {
    const person = readPerson(call)
    const what = call.choice('what', ['access', 'all'])
    if (!what) throw new HttpError(400, '"what" is "access" or "all".')
    if (what === 'all') sessionsOf(call.state).end(person.id)
    else sessionsOf(call.state).expireAccessTokens(person.id)
    // Open sockets are dropped in both cases, without naming a device.
    server.sockets.disconnect(person)
  })

  server.control('POST', '/push', (call) => {
    const { notification, data = {} } = call.fields
    const message = { notification, data } as Parameters<typeof server.services.sendPush>[2]
    server.services.sendPush(call.state, readPerson(call), message)
  })

  server.control('POST', '/notify', (call) => {
    // "person" is who receives the notice, so it is taken out before the other fields are passed
    // on.
    const { person: _person, ...noticeFields } = call.fields
    const type = call.required('type').toUpperCase()
    const actor = peopleOf(call.state).find(call.text('actor'))?.id
    // The spread comes first, so that the upper-case `type` and the looked-up `actor` id replace
    // the raw texts.
    const notice = notify(call.state, readPerson(call), {
      ...(noticeFields as NoticeFields),
      type,
      actor,
    })
    if (!notice) throw new HttpError(400, 'Nobody hears of what they did themselves.')
    return serializeNotice(call.state, notice)
  })

  server.control('GET', '/faults', () => server.faults.all())
  server.control('DELETE', '/faults', () => server.faults.clear())
  server.control('POST', '/faults', (call) => {
    const fault = server.faults.add(call.fields)
    if (!fault) throw new HttpError(400, 'A fault needs a "path" and a known "do".')
    return fault
  })

  server.control('PATCH', '/records/:kind/:id', (call) =>
    server.staff.edit(call.param('kind'), call.state, call.param('id'), call.fields),
  )
  // The settings are a single group, so the id in the path is ignored.
  server.staff.onEdit('world', (state, _id, fields) => changeSettings(settingsOf(state), fields))
}
