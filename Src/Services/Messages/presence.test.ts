import { applyRealtimePresence, loseSight, presenceOf } from './presence'

const MINUTE = 60_000

test('nobody stays online for a phone that has lost its connection', () => {
  const peer = { peerUserId: 'u-7', lastSeenAt: '2020-01-01T00:00:00.000Z' }
  applyRealtimePresence({ userId: 'u-7', isOnline: true })
  expect(presenceOf(peer).isOnline).toBe(true)
  loseSight()
  const { isOnline, lastSeenAt = '' } = presenceOf(peer, undefined, Date.now() + 10 * MINUTE)
  expect(isOnline).toBe(false)
  expect(Date.now() - Date.parse(lastSeenAt)).toBeLessThan(MINUTE)
})
