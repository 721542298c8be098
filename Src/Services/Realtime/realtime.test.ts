import { joinRoom, onConnected, onEvent, openRealtime } from './realtime'

const mockSocket = {
  connected: false,
  active: true,
  sent: [] as unknown[][],
  handlers: new Map<string, (payload?: unknown) => void>(),
  on(event: string, handler: (payload?: unknown) => void) {
    this.handlers.set(event, handler)
  },
  onAny(handler: (event: string, payload: unknown) => void) {
    this.any = handler
  },
  any: (_event: string, _payload: unknown) => {},
  emit(...args: unknown[]) {
    this.sent.push(args)
  },
  off() {},
  connect: jest.fn(),
  disconnect: jest.fn(function (this: unknown) {
    return this
  }),
  ping: () => {},
  io: {
    on(_: string, handler: () => void) {
      mockSocket.ping = handler
    },
    off() {},
  },
}
jest.mock('socket.io-client', () => ({ io: () => mockSocket }))

const mockNetwork = { comesBack: () => {} }
jest.mock('@/Platform/network/network', () => ({
  onReconnect(listener: () => void) {
    mockNetwork.comesBack = listener
    return () => {}
  },
}))

const connect = () => {
  mockSocket.connected = true
  mockSocket.handlers.get('connect')?.()
}

beforeEach(() => {
  mockSocket.sent = []
  mockSocket.connected = false
})

test('a room is joined once for all callers, again after a reconnect, and left by the last one', () => {
  const chat = { joinEvent: 'join_chat', leaveEvent: 'leave_chat', id: '7' }
  const close = openRealtime('u-1', async () => {})
  const first = joinRoom(chat)
  const second = joinRoom(chat)
  connect()
  connect()
  first()
  first()
  expect(mockSocket.sent).toEqual([
    ['join_chat', '7'],
    ['join_chat', '7'],
  ])
  second()
  expect(mockSocket.sent.at(-1)).toEqual(['leave_chat', '7'])
  close()
})

test('reconnects when the network returns, unless the connection is still open', () => {
  const close = openRealtime('u-1', async () => {})
  mockNetwork.comesBack()
  expect(mockSocket.connect).toHaveBeenCalledTimes(1)
  connect()
  mockNetwork.comesBack()
  expect(mockSocket.connect).toHaveBeenCalledTimes(1)
  close()
})

test('disconnects a minute after the user leaves the app, and reconnects on return', () => {
  const close = openRealtime('u-1', async () => {})
  connect()
  mockSocket.connect.mockClear()
  mockSocket.disconnect.mockClear()
  const now = jest.spyOn(Date, 'now').mockReturnValue(0)
  const pingAfter = (seconds: number) => {
    now.mockReturnValue(seconds * 1000)
    mockSocket.ping()
    return mockSocket.disconnect.mock.calls.length
  }
  expect(pingAfter(100)).toBe(0)
  window.phone?.state?.('background')
  expect([pingAfter(125), pingAfter(150), pingAfter(175)]).toEqual([0, 0, 1])
  mockSocket.connected = false
  window.phone?.state?.('active')
  expect(mockSocket.connect).toHaveBeenCalledTimes(1)
  now.mockRestore()
  close()
})

test('one listener that fails does not keep an event from the others', () => {
  const log = jest.spyOn(console, 'error').mockImplementation(() => {})
  const events: unknown[] = []
  const unsubscribers = [
    onEvent('new_message', () => {
      throw new Error('odd')
    }),
    onEvent('new_message', (payload) => events.push(payload)),
    onConnected(() => events.push('connected')),
    openRealtime('u-1', async () => {}),
  ]
  connect()
  mockSocket.any('new_message', { id: 1 })
  for (const unsubscribe of unsubscribers) unsubscribe()
  mockSocket.any('new_message', { id: 2 })
  expect(events).toEqual(['connected', { id: 1 }])
  expect(log).toHaveBeenCalled()
})
