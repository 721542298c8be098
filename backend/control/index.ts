import type { Frame } from '../frame/frame'
import { Refusal } from '../frame/refusal'

export function register(server: Frame) {
  server.control('POST', '/reset', (call) => {
    server.reset({ posts: call.number('posts') })
  })

  server.control('GET', '/faults', () => server.faults.all())
  server.control('DELETE', '/faults', () => server.faults.clear())
  server.control('POST', '/faults', (call) => {
    const fault = server.faults.add(call.fields)
    if (!fault) throw new Refusal(400, 'A fault needs "path" and a known "do".')
    return fault
  })
}
