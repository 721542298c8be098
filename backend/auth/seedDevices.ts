/*
 * Fills the device and sign-in records with samples: trusted devices of persons 101 and 103, and
 * one login of 103 that still waits for approval.
 */
import type { Records } from '../frame/records'
import type { ServerState } from '../state/serverState'
import type { PendingSignIn, TrustedDevice } from './devices'

type SampleDevice = Omit<TrustedDevice, 'id' | 'platform' | 'lastCountryCode'>

export function seedDevices(
  state: ServerState,
  devices: Records<TrustedDevice>,
  signIns: Records<PendingSignIn>,
) {
  const samples: SampleDevice[] = [
    {
      person: 101,
      deviceId: 'rn-nabila-old',
      deviceName: 'Walton Primo',
      ipAddress: '103.0.2.17',
      lastSeenAt: state.ago({ days: 41 }),
    },
    {
      person: 101,
      deviceId: 'rn-nabila-tablet',
      deviceName: "Nabila's tablet",
      ipAddress: '103.0.2.44',
      lastSeenAt: state.ago({ days: 3 }),
    },
    {
      person: 103,
      deviceId: 'rn-farzana',
      deviceName: "Farzana's phone",
      ipAddress: '103.0.9.5',
      lastSeenAt: state.ago({ hours: 5 }),
    },
  ]
  // The id joins person and device, as in `101 rn-nabila-old`, so two people can use one device
  // without their records sharing an id.
  for (const sample of samples)
    devices.add({
      ...sample,
      id: `${sample.person} ${sample.deviceId}`,
      platform: 'Android',
      lastCountryCode: 'BD',
    })

  // No sample above trusts `rn-far-away`, so this is a new device for 103. The negative `ago` puts
  // the expiry 60 minutes ahead, which leaves the request open for an hour after seeding.
  signIns.add({
    id: 'farzana-far-away',
    person: 103,
    status: 'PENDING',
    deviceId: 'rn-far-away',
    deviceName: 'Unknown phone',
    ipAddress: '185.0.7.201',
    countryCode: 'IS',
    riskLevel: 'high',
    riskReasons: ['New device.', 'Far from where you usually log in.'],
    createdAt: state.ago({ minutes: 2 }),
    expiresAt: state.ago({ minutes: -60 }),
  })
}
