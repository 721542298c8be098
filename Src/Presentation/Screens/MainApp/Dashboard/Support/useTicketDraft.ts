import { useEffect, useState } from 'react'
import type { RouteParams } from '@/Core/Navigation/routes'
import { showAlert } from '@/Platform/dialogs/alert'
import { deleteFile, makeLasting } from '@/Platform/files/files'
import { type PickedMedia, pickMedia } from '@/Platform/photos/mediaPicker'
import { pickPhotos } from '@/Presentation/Components/Pictures/pickPhotos'
import { useBusy } from '@/Presentation/Hooks/useBusy'
import { useTranslation } from '@/Presentation/Translations/translator'
import {
  findFilesOf,
  keepTicketDraft,
  readTicketDraft,
  type TicketAttachment,
  type TicketDraft,
  useUnsentTickets,
  withoutFile,
} from '@/Services/Support/unsentTickets'
import { compressMediaForUpload } from '@/Services/Uploads/compressMediaForUpload'

export const MOST_PHOTOS = 5
const LONGEST_VIDEO_SEC = 180

/** Enough to see what goes wrong, at a third of the data. */
const VIDEO_BIT_RATE = 1_000_000

const GENERAL = 'GENERAL'

/** A smaller copy that is still there after the app was closed. */
async function attachmentOf(media: PickedMedia): Promise<TicketAttachment> {
  const { address, ...small } = await compressMediaForUpload(media, { bitRate: VIDEO_BIT_RATE })
  const { name = media.name, mimeType = media.mimeType } = small
  const uri = await makeLasting(address, name).catch(() => address)
  return { uri, name, type: mimeType }
}

/** The ticket that is being written: one for each thing that a screen sends people here for. */
export function useTicketDraft(params: RouteParams['SupportScreen']) {
  const { t } = useTranslation()
  const occasion = params?.autoTag ?? GENERAL
  const empty: TicketDraft = {
    tag: params?.autoTag ?? 'OTHER',
    description: params?.autoDescription ?? '',
    photos: [],
  }
  const { tickets, sending } = useUnsentTickets()
  const [isReady, setReady] = useState(false)
  useEffect(() => void findFilesOf(occasion).then(() => setReady(true)), [occasion])

  const change = (step: (draft: TicketDraft) => TicketDraft) =>
    keepTicketDraft(occasion, step(readTicketDraft(occasion) ?? empty))

  const [isAddingPhotos, runPhotos] = useBusy()
  const [isAddingVideo, runVideo] = useBusy()
  const explain = (error: unknown) => {
    console.warn('A file for a ticket could not be read', error)
    void showAlert(t('settingsScreen.alerts.errorTitle'), t('support.form.fileNotRead'))
  }

  const addPhotos = () =>
    runPhotos(async () => {
      const room = MOST_PHOTOS - (readTicketDraft(occasion)?.photos.length ?? 0)
      const picked = await pickPhotos(room)
      for (const media of picked ?? []) {
        const photo = await attachmentOf(media)
        change((draft) => ({ ...draft, photos: [...draft.photos, photo] }))
      }
    }).catch(explain)

  const addVideo = () =>
    runVideo(async () => {
      const [picked] = (await pickMedia({ kinds: 'videos' })) ?? []
      if (!picked) return
      const duration = picked.durationSec ?? 0
      if (duration > LONGEST_VIDEO_SEC) {
        return showAlert(t('support.form.videoTooLong'), t('support.form.videoTooLongMessage'))
      }
      const video = { ...(await attachmentOf(picked)), duration }
      change((draft) => ({ ...draft, video }))
    }).catch(explain)

  return {
    occasion,
    draft: tickets[occasion] ?? empty,
    edit: (fields: Partial<TicketDraft>) => change((draft) => ({ ...draft, ...fields })),
    /** The files lie where pictures can be drawn from. */
    isReady,
    /** While it is on its way. */
    percent: sending[occasion],
    isAddingPhotos,
    isAddingVideo,
    addPhotos,
    addVideo,
    remove(uri: string) {
      change((draft) => withoutFile(draft, uri))
      void deleteFile(uri)
    },
  }
}

export type TicketForm = ReturnType<typeof useTicketDraft>
