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
import { recentlySavedFields } from '@/Services/Users/justSaved'

/** Passes saved changes to all open screens that use this hook for the same person or page. */
const changes = createListeners<{ profileKey: string; fields: AnyRecord }>()

interface OwnRecordOptions {
  /** For forms: the cached record may lack fields, which saving would then clear. */
  onlyFromServer?: boolean
}

/** The profile of the current actor. Saved changes also reach the caches and other open screens. */
export function useOwnRecord({ onlyFromServer = false }: OwnRecordOptions = {}) {
  const { setProfile } = useActiveProfile()
  const { isPage, page, key, userId: me } = useActor()
  const identity = { page }
  const profileKey = profileCacheKey(identity)
  const owner = { isPage, key }

  const session = useSessionNumber()
  const cacheRecord = (record: AnyRecord) => {
    // An upload may end after the person has signed out.
    if (session !== sessionNumber()) return
    updateOwnPosts(record, isPage)
    if (!page) return void saveCurrentUser(record)
    cacheProfile(profileKey, record)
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
  const getCached = () => cachedOwnProfile(identity)
  const record = useRecord<AnyRecord>(profileKey, {
    load: () => loadOwnProfile(identity),
    getCached: onlyFromServer ? undefined : getCached,
    saveToCache: (value) => value && cacheRecord(value),
  })
  const applyChange = useEffectEvent((changedKey: string, fields: AnyRecord) => {
    if (changedKey !== profileKey) return
    record.change((value) => ({ ...value, ...fields }))
    // The response of a load in flight may lack the change.
    if (record.isFetching) void record.invalidate()
  })
  useEffect(() => changes.add((change) => applyChange(change.profileKey, change.fields)), [])
  return {
    identity,
    profileKey,
    owner,
    record,
    /** Shows changes while they are being saved. They are not cached until `applyResponse`. */
    preview: (fields: AnyRecord) => record.change((value) => ({ ...value, ...fields })),
    /** Caches and shows the server's response to a change, even if this screen has closed. */
    applyResponse(response: AnyRecord) {
      if (session !== sessionNumber()) return
      const updated = { ...getCached(), ...response, ...recentlySavedFields(owner) }
      cacheRecord(updated)
      changes.notify({ profileKey, fields: updated })
    },
    /**
     * Shows the cached record again and refetches it: a change that seems to have failed may have
     * been saved.
     */
    reloadRecord() {
      const cached = getCached()
      if (cached) record.change(() => cached)
      void record.invalidate()
    },
  }
}

export type OwnRecord = ReturnType<typeof useOwnRecord>
