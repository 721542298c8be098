import { useEffect, useEffectEvent } from 'react'
import { useActiveProfile, useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { getActiveProfileSelection } from '@/Core/ActiveProfile/selection'
import type { AnyRecord } from '@/Core/records'
import { sessionNumber, useSessionNumber } from '@/Core/Session/sessionNumber'
import { cacheProfile } from '@/Core/Storage/caches/profiles'
import { createListeners } from '@/Platform/listeners'
import { useRecord } from '@/Presentation/Loading/useRecord'
import {
  keepOwnPerson,
  loadOwnProfile,
  ownScope,
  renewedPage,
  showOnOwnPosts,
  storedOwnProfile,
} from '@/Services/Profiles/ownProfile'
import { justSaved } from '@/Services/Users/justSaved'

/** What has arrived, for all screens that show the same person or page. */
const changes = createListeners<{ scope: string; now: AnyRecord }>()

interface OwnRecordOptions {
  /** For a form: what the phone has kept may lack fields, which a save would then empty. */
  onlyFromServer?: boolean
}

/** The record of whom the person acts as, and how what the server says of it reaches the whole phone. */
export function useOwnRecord({ onlyFromServer = false }: OwnRecordOptions = {}) {
  const { setProfile } = useActiveProfile()
  const { isPage, page, key, userId: me } = useActor()
  const identity = { page }
  const scope = ownScope(identity)
  const owner = { isPage, key }

  const session = useSessionNumber()
  const keep = (record: AnyRecord) => {
    // An upload can end after its person has signed out.
    if (session !== sessionNumber()) return
    showOnOwnPosts(record, isPage)
    if (!page) return void keepOwnPerson(record)
    cacheProfile(scope, record)
    void renewActingPage(record)
  }
  /** Whoever shows the acting page follows its name and picture. */
  const renewActingPage = async (record: AnyRecord) => {
    // An upload may end when the person acts as somebody else already.
    const latest = await getActiveProfileSelection(me)
    if (latest.type !== 'page' || latest.page.id !== page?.id) return
    const now = renewedPage(latest.page, record)
    if (now !== latest.page) setProfile({ type: 'page', page: now })
  }
  /** The record as the server last gave it. */
  const stored = () => storedOwnProfile(identity)
  const record = useRecord<AnyRecord>(scope, {
    load: () => loadOwnProfile(identity),
    stored: onlyFromServer ? undefined : stored,
    store: (value) => value && keep(value),
  })
  const follow = useEffectEvent((changed: string, now: AnyRecord) => {
    if (changed !== scope) return
    record.change((value) => ({ ...value, ...now }))
    // The answer to what was asked before is older.
    if (record.isAsking) void record.invalidate()
  })
  useEffect(() => changes.add((change) => follow(change.scope, change.now)), [])
  return {
    identity,
    scope,
    owner,
    record,
    /** Shows what is on its way to the server; it is kept only when it has arrived. */
    preview: (fields: AnyRecord) => record.change((value) => ({ ...value, ...fields })),
    /** Keeps what the server has answered to a change, also when this screen has closed meanwhile. */
    takeOver(answer: AnyRecord) {
      if (session !== sessionNumber()) return
      const now = { ...stored(), ...answer, ...justSaved(owner) }
      keep(now)
      changes.notify({ scope, now })
    },
    /** Shows the profile as the server last gave it, and asks it again: an answer may be lost. */
    restore() {
      const last = stored()
      if (last) record.change(() => last)
      void record.invalidate()
    },
  }
}

export type OwnRecord = ReturnType<typeof useOwnRecord>
