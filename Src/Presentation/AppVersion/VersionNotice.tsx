import { useState } from 'react'
import type { VersionVerdict } from '@/Services/AppVersion/versionVerdict'
import { RegionGate } from './RegionGate'
import { UpdateRequiredModal } from './UpdateRequiredModal'

/** Loaded lazily, as few users see it. A dismissed update is mentioned again at the next start. */
export default function VersionNotice({ verdict }: { verdict: VersionVerdict }) {
  const [isDismissed, setDismissed] = useState(false)
  if (verdict.type === 'blocked') return <RegionGate {...verdict} />
  return isDismissed ? null : (
    <UpdateRequiredModal {...verdict} onDismiss={() => setDismissed(true)} />
  )
}
