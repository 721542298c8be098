import { useState } from 'react'
import type { VersionVerdict } from '@/Services/AppVersion/versionVerdict'
import { RegionNotice } from './RegionNotice'
import { UpdatePrompt } from './UpdatePrompt'

/** Loaded by the few who get to see it. An update that was put off is not spoken of until the next start. */
export default function VersionNotice({ verdict }: { verdict: VersionVerdict }) {
  const [isPutOff, setPutOff] = useState(false)
  if (verdict.type === 'blocked') return <RegionNotice {...verdict} />
  return isPutOff ? null : <UpdatePrompt {...verdict} onLater={() => setPutOff(true)} />
}
