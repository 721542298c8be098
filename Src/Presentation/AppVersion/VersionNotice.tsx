import { useState } from 'react'
import type { VersionVerdict } from '@/Services/AppVersion/versionVerdict'
import { RegionGate } from './RegionGate'
import { UpdateRequiredModal } from './UpdateRequiredModal'

/** Loaded by the few who get to see it. An update that was put off is not spoken of until the next start. */
export default function VersionNotice({ verdict }: { verdict: VersionVerdict }) {
  const [isPutOff, setPutOff] = useState(false)
  if (verdict.type === 'blocked') return <RegionGate {...verdict} />
  return isPutOff ? null : <UpdateRequiredModal {...verdict} onDismiss={() => setPutOff(true)} />
}
