import {
  type LockState,
  type LockStep,
  lockAfter,
  lockoutLeft,
  readLock,
  writeLock,
} from './lockState'

const NOW = Date.parse('2026-01-10T10:00:00Z')
const HOUR = 3_600_000
const OFF: LockState = { settings: null, unlockedSinceForeground: false }

const after = (steps: LockStep[], from = OFF, now = NOW) =>
  steps.reduce((state, step) => lockAfter(state, step, now), from)

const ON: LockStep = { type: 'pinSet', passcode: '135790', updatedAt: '2026-01-10T09:00:00Z' }
const FAILED: LockStep = { type: 'failed' }
const lockedOut = after([ON, { type: 'left' }, FAILED, FAILED, FAILED])

it('locks the keypad for an hour after three wrong PINs, and again at once after the next one', () => {
  const twice = after([ON, FAILED, FAILED])
  expect([twice.settings?.failedAttempts, lockoutLeft(twice.settings, NOW)]).toEqual([2, 0])
  expect(lockoutLeft(lockedOut.settings, NOW)).toBe(HOUR)
  expect(lockoutLeft(lockedOut.settings, NOW + HOUR)).toBe(0)
  const again = after([FAILED], lockedOut, NOW + HOUR)
  expect(lockoutLeft(again.settings, NOW + HOUR)).toBe(HOUR)
})

it.each<[string, LockStep, number]>([
  ['a restart', { type: 'left' }, 3],
  ['a sync without news', { type: 'synced', enabled: true, updatedAt: '2026-01-10T09:00:00Z' }, 3],
  ['a sync without a time', { type: 'synced', enabled: true }, 3],
  ['a later change', { type: 'synced', enabled: true, updatedAt: '2026-01-10T09:30:00Z' }, 0],
  ['a new PIN', { type: 'pinSet', passcode: '246802' }, 0],
  ['the right PIN', { type: 'opened' }, 0],
])('how many wrong PINs count after %s', (_, step, attempts) => {
  const kept = readLock(writeLock(lockedOut.settings, NOW), NOW)
  const { settings } = after([step], { settings: kept, unlockedSinceForeground: false })
  expect(settings?.failedAttempts).toBe(attempts)
  expect(lockoutLeft(settings, NOW)).toBe(attempts ? HOUR : 0)
})

it('asks for the PIN each time the app was left, but not right after it was set', () => {
  const set = after([ON])
  expect(set.unlockedSinceForeground).toBe(true)
  expect(after([{ type: 'left' }], set).unlockedSinceForeground).toBe(false)
  expect(after([{ type: 'left' }, { type: 'opened' }], set).unlockedSinceForeground).toBe(true)
  expect(after([{ type: 'synced', enabled: false }], set)).toEqual(OFF)
})

it('forgets a PIN that was changed on another phone, until the server has confirmed the new one', () => {
  const CHANGED: LockStep = { type: 'synced', enabled: true, updatedAt: '2026-01-10T09:30:00Z' }
  const passcodeAfter = (...steps: LockStep[]) => after([ON, ...steps]).settings?.passcode
  expect(passcodeAfter(CHANGED)).toBeUndefined()
  const { updatedAt } = CHANGED
  const confirmed: LockStep = { type: 'opened', passcode: '246802', updatedAt }
  expect(passcodeAfter(CHANGED, confirmed, CHANGED)).toBe('246802')
  // The server may confirm the new PIN before a sync reports the change.
  expect(passcodeAfter(confirmed, CHANGED)).toBe('246802')
})

it('never locks anybody out for longer than the hour, also after a clock that was a year ahead', () => {
  const aYearAhead = after([FAILED, FAILED, FAILED], after([ON]), NOW + 365 * 24 * HOUR)
  const back = after([{ type: 'left' }], aYearAhead)
  expect(lockoutLeft(back.settings, NOW)).toBe(HOUR)
  expect(lockoutLeft(after([{ type: 'left' }], back, NOW + 60_000).settings, NOW + HOUR)).toBe(0)
  expect(lockoutLeft(readLock(writeLock(aYearAhead.settings, NOW), NOW), NOW)).toBe(HOUR)
})

it.each([
  ['not JSON', null],
  ['{"enabled":false,"passcode":"135790"}', null],
  ['{"enabled":true,"passcode":"13579","failedAttempts":"x"}', { failedAttempts: 0 }],
  ['{"enabled":true,"passcode":"135790"}', { passcode: '135790' }],
])('reads the stored record %s', (text, expected) => {
  const read = readLock(text, NOW)
  if (expected) expect(read).toMatchObject(expected)
  else expect(read).toBeNull()
  expect(read?.passcode?.length ?? 6).toBe(6)
})
