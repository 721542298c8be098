import { translator } from '@/Presentation/Translations/translator'
import { type PendingDeviceApproval, parsePendingApproval } from '@/Services/Auth/devices'
import { deviceTexts, riskColours } from './deviceTexts'

const { approvalDetails, lastTrustedText, riskText, timeText } = deviceTexts(
  translator.getT('homeScreen', 'en'),
  'en',
)

const makeLogin = (raw: object): PendingDeviceApproval =>
  parsePendingApproval({ requestToken: 'r', ...raw })

const timestamp = '2026-12-30T05:00:00.000Z'
const timestampText = timeText(timestamp)

test.each([
  [{}, 'A new device needs your approval.'],
  [{ deviceName: '', riskReasons: 'New device.' }, 'A new device needs your approval.'],
  [
    { deviceName: 'Walton', countryCode: 'BD', riskReasons: ['New device.', ' ', 7, 'Far away.'] },
    'Device: “Walton”\nCountry: Bangladesh\nNew device.\nFar away.',
  ],
  [
    { ipAddress: '103.0.2.17', lastApprovedDeviceName: 'Tablet', lastApprovedAt: timestamp },
    `IP: 103.0.2.17\nLast approved: “Tablet”\nLast seen: ${timestampText}`,
  ],
])('the text of the alert about the new login %j', (raw, text) => {
  expect(approvalDetails(makeLogin(raw))).toBe(text)
})

test.each([
  [{}, 'Risk: LOW', '#117A37'],
  [{ riskLevel: 'HIGH' }, 'Risk: HIGH', '#B42318'],
  [{ riskLevel: 'medium', isSuspiciousLocation: 1 }, 'Suspicious: MEDIUM', '#B54708'],
  [{ riskLevel: 'odd' }, 'Risk: ODD', '#117A37'],
])('the risk of %j', (raw, label, text) => {
  expect(riskText(makeLogin(raw))).toBe(label)
  expect(riskColours(makeLogin(raw))).toMatchObject({ text })
})

test.each([
  [{}, null],
  [{ lastApprovedAt: timestamp }, `Last trusted login: Approved device • ${timestampText}`],
  [
    { lastApprovedDeviceName: 'Tablet', lastApprovedCountryCode: 'BD', lastApprovedAt: 'long ago' },
    'Last trusted login: Tablet • Bangladesh • long ago',
  ],
])('the last trusted login of %j', (raw, text) => {
  expect(lastTrustedText(makeLogin(raw))).toBe(text)
})
