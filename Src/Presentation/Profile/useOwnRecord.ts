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

/** Passes saved changes to all open screens that use this hook for the same person or page. */
const changes = createListeners<{ scope: string; now: AnyRecord }>()

interface OwnRecordOptions {
  /** For forms: the cached record may lack fields, which saving would then clear. */
  onlyFromServer?: boolean
}

/** The profile of the current actor. Saved changes also reach the caches and other open screens. */
export function useOwnRecord({ onlyFromServer = false }: OwnRecordOptions = {}) {
  const { setProfile } = useActiveProfile()
  const { isPage, page, key, userId: me } = useActor()
  const identity = { page }
  const scope = ownScope(identity)
  const owner = { isPage, key }

  const session = useSessionNumber()
  const keep = (record: AnyRecord) => {
    // An upload may end after the person has signed out.
    if (session !== sessionNumber()) return
    showOnOwnPosts(record, isPage)
    if (!page) return void keepOwnPerson(record)
    cacheProfile(scope, record)
    void renewActingPage(record)
  }
  /** Updates the data of the page that the person acts as, such as its name and picture. */
  const renewActingPage = async (record: AnyRecord) => {
    // The person may have switched to another actor during an upload.
    const latest = await getActiveProfileSelection(me)
    if (latest.type !== 'page' || latest.page.id !== page?.id) return
    const now = renewedPage(latest.page, record)
    if (now !== latest.page) setProfile({ type: 'page', page: now })
  }
  /** The cached record, which lacks changes that are still being saved. */
  const stored = () => storedOwnProfile(identity)
  const record = useRecord<AnyRecord>(scope, {
    load: () => loadOwnProfile(identity),
    stored: onlyFromServer ? undefined : stored,
    store: (value) => value && keep(value),
  })
  const follow = useEffectEvent((changed: string, now: AnyRecord) => {
    if (changed !== scope) return
    record.change((value) => ({ ...value, ...now }))
    // The response of a load in flight may lack the change.
    if (record.isAsking) void record.invalidate()
  })
  useEffect(() => changes.add((change) => follow(change.scope, change.now)), [])
  return {
    identity,
    scope,
    owner,
    record,
    /** Shows changes while they are being saved. They are not cached until `takeOver`. */
    preview: (fields: AnyRecord) => record.change((value) => ({ ...value, ...fields })),
    /** Caches and shows the server's response to a change, even if this screen has closed. */
    takeOver(answer: AnyRecord) {
      if (session !== sessionNumber()) return
      const now = { ...stored(), ...answer, ...justSaved(owner) }
      keep(now)
      changes.notify({ scope, now })
    },
    /**
     * Shows the cached record again and refetches it: a change that seems to have failed may have
     * been saved.
     */
    restore() {
      const last = stored()
      if (last) record.change(() => last)
      void record.invalidate()
    },
  }
}

export type OwnRecord = ReturnType<typeof useOwnRecord>
