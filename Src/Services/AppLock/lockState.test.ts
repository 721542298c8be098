import {
  type LockAction,
  type LockState,
  parseLock,
  reduceLock,
  remainingLockoutMs,
  serializeLock,
} from './lockState'

const NOW = Date.parse('2026-01-10T10:00:00Z')
const HOUR = 3_600_000
const OFF: LockState = { settings: null, unlockedSinceForeground: false }

const applySteps = (actions: LockAction[], from = OFF, now = NOW) =>
  actions.reduce((state, action) => reduceLock(state, action, now), from)

const ON: LockAction = { type: 'pinSet', passcode: '135790', updatedAt: '2026-01-10T09:00:00Z' }
const FAILED: LockAction = { type: 'failed' }
const lockedOut = applySteps([ON, { type: 'left' }, FAILED, FAILED, FAILED])

it('locks the keypad for an hour after three wrong PINs, and again at once after the next one', () => {
  const twice = applySteps([ON, FAILED, FAILED])
  expect([twice.settings?.failedAttempts, remainingLockoutMs(twice.settings, NOW)]).toEqual([2, 0])
  expect(remainingLockoutMs(lockedOut.settings, NOW)).toBe(HOUR)
  expect(remainingLockoutMs(lockedOut.settings, NOW + HOUR)).toBe(0)
  const again = applySteps([FAILED], lockedOut, NOW + HOUR)
  expect(remainingLockoutMs(again.settings, NOW + HOUR)).toBe(HOUR)
})

it.each<[string, LockAction, number]>([
  ['a restart', { type: 'left' }, 3],
  ['a sync without news', { type: 'synced', enabled: true, updatedAt: '2026-01-10T09:00:00Z' }, 3],
  ['a sync without a time', { type: 'synced', enabled: true }, 3],
  ['a later change', { type: 'synced', enabled: true, updatedAt: '2026-01-10T09:30:00Z' }, 0],
  ['a new PIN', { type: 'pinSet', passcode: '246802' }, 0],
  ['the right PIN', { type: 'opened' }, 0],
])('how many wrong PINs count after %s', (_, action, attempts) => {
  const stored = parseLock(serializeLock(lockedOut.settings, NOW), NOW)
  const { settings } = applySteps([action], { settings: stored, unlockedSinceForeground: false })
  expect(settings?.failedAttempts).toBe(attempts)
  expect(remainingLockoutMs(settings, NOW)).toBe(attempts ? HOUR : 0)
})

it('asks for the PIN each time the app was left, but not right after it was set', () => {
  const withPin = applySteps([ON])
  expect(withPin.unlockedSinceForeground).toBe(true)
  expect(applySteps([{ type: 'left' }], withPin).unlockedSinceForeground).toBe(false)
  expect(applySteps([{ type: 'left' }, { type: 'opened' }], withPin).unlockedSinceForeground).toBe(
    true,
  )
  expect(applySteps([{ type: 'synced', enabled: false }], withPin)).toEqual(OFF)
})

it('forgets a PIN that was changed on another phone, until the server has confirmed the new one', () => {
  const CHANGED: LockAction = { type: 'synced', enabled: true, updatedAt: '2026-01-10T09:30:00Z' }
  const passcodeAfter = (...actions: LockAction[]) =>
    applySteps([ON, ...actions]).settings?.passcode
  expect(passcodeAfter(CHANGED)).toBeUndefined()
  const { updatedAt } = CHANGED
  const confirmed: LockAction = { type: 'opened', passcode: '246802', updatedAt }
  expect(passcodeAfter(CHANGED, confirmed, CHANGED)).toBe('246802')
  // The server may confirm the new PIN before a sync reports the change.
  expect(passcodeAfter(confirmed, CHANGED)).toBe('246802')
})

it('never locks anybody out for longer than the hour, also after a clock that was a year ahead', () => {
  const aYearAhead = applySteps([FAILED, FAILED, FAILED], applySteps([ON]), NOW + 365 * 24 * HOUR)
  const clockCorrected = applySteps([{ type: 'left' }], aYearAhead)
  expect(remainingLockoutMs(clockCorrected.settings, NOW)).toBe(HOUR)
  expect(
    remainingLockoutMs(
      applySteps([{ type: 'left' }], clockCorrected, NOW + 60_000).settings,
      NOW + HOUR,
    ),
  ).toBe(0)
  expect(remainingLockoutMs(parseLock(serializeLock(aYearAhead.settings, NOW), NOW), NOW)).toBe(
    HOUR,
  )
})

it.each([
  ['not JSON', null],
  ['{"enabled":false,"passcode":"135790"}', null],
  ['{"enabled":true,"passcode":"13579","failedAttempts":"x"}', { failedAttempts: 0 }],
  ['{"enabled":true,"passcode":"135790"}', { passcode: '135790' }],
])('reads the stored record %s', (text, expected) => {
  const lock = parseLock(text, NOW)
  if (expected) expect(lock).toMatchObject(expected)
  else expect(lock).toBeNull()
  expect(lock?.passcode?.length ?? 6).toBe(6)
})
