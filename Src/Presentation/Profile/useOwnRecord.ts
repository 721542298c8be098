import { useEffect, useEffectEvent } from 'react'
import { useActiveProfile, useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { getActiveProfileSelection } from '@/Core/ActiveProfile/selection'
import type { AnyRecord } from '@/Core/records'
import { sessionNumber, useSessionNumber } from '@/Core/Session/sessionNumber'
import { cacheProfile } from '@/Core/Storage/caches/profiles'
import { createListeners } from '@/Platform/listeners'
import { useRecord } from '@/Presentation/Loading/useRecord'
import {
  cachedOwnProfile,
  loadOwnProfile,
  mergePage,
  profileCacheKey,
  saveCurrentUser,
  updateOwnPosts,
} from '@/Services/Profiles/ownProfile'
import { recentlySaved } from '@/Services/Users/justSaved'

/** Passes saved changes to all open screens that use this hook for the same person or page. */
const changes = createListeners<{ scope: string; fields: AnyRecord }>()

interface OwnRecordOptions {
  /** For forms: the cached record may lack fields, which saving would then clear. */
  onlyFromServer?: boolean
}

/** The profile of the current actor. Saved changes also reach the caches and other open screens. */
export function useOwnRecord({ onlyFromServer = false }: OwnRecordOptions = {}) {
  const { setProfile } = useActiveProfile()
  const { isPage, page, key, userId: me } = useActor()
  const identity = { page }
  const scope = profileCacheKey(identity)
  const owner = { isPage, key }

  const session = useSessionNumber()
  const cacheRecord = (record: AnyRecord) => {
    // An upload may end after the person has signed out.
    if (session !== sessionNumber()) return
    updateOwnPosts(record, isPage)
    if (!page) return void saveCurrentUser(record)
    cacheProfile(scope, record)
    void updateActingPage(record)
  }
  /** Updates the data of the page that the person acts as, such as its name and picture. */
  const updateActingPage = async (record: AnyRecord) => {
    // The person may have switched to another actor during an upload.
    const latest = await getActiveProfileSelection(me)
    if (latest.type !== 'page' || latest.page.id !== page?.id) return
    const updatedPage = mergePage(latest.page, record)
    if (updatedPage !== latest.page) setProfile({ type: 'page', page: updatedPage })
  }
  /** The cached record, which lacks changes that are still being saved. */
  const stored = () => cachedOwnProfile(identity)
  const record = useRecord<AnyRecord>(scope, {
    load: () => loadOwnProfile(identity),
    stored: onlyFromServer ? undefined : stored,
    store: (value) => value && cacheRecord(value),
  })
  const applyChange = useEffectEvent((changedScope: string, fields: AnyRecord) => {
    if (changedScope !== scope) return
    record.change((value) => ({ ...value, ...fields }))
    // The response of a load in flight may lack the change.
    if (record.isFetching) void record.invalidate()
  })
  useEffect(() => changes.add((change) => applyChange(change.scope, change.fields)), [])
  return {
    identity,
    scope,
    owner,
    record,
    /** Shows changes while they are being saved. They are not cached until `applyResponse`. */
    preview: (fields: AnyRecord) => record.change((value) => ({ ...value, ...fields })),
    /** Caches and shows the server's response to a change, even if this screen has closed. */
    applyResponse(response: AnyRecord) {
      if (session !== sessionNumber()) return
      const updated = { ...stored(), ...response, ...recentlySaved(owner) }
      cacheRecord(updated)
      changes.notify({ scope, fields: updated })
    },
    /**
     * Shows the cached record again and refetches it: a change that seems to have failed may have
     * been saved.
     */
    restore() {
      const cached = stored()
      if (cached) record.change(() => cached)
      void record.invalidate()
    },
  }
}

export type OwnRecord = ReturnType<typeof useOwnRecord>
