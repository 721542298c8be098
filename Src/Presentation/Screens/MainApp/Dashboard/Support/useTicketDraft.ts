import type { RouteParams } from '@/Core/Navigation/routes'
import { showAlert } from '@/Platform/dialogs/alert'
import { makeLasting } from '@/Platform/files/files'
import { type PickedMedia, pickMedia } from '@/Platform/photos/mediaPicker'
import { usePersistedForm } from '@/Presentation/Components/Form/usePersistedForm'
import { pickPhotos } from '@/Presentation/Components/Pictures/pickPhotos'
import { useBusy } from '@/Presentation/Hooks/useBusy'
import { useTranslation } from '@/Presentation/Translations/translator'
import {
  GENERAL,
  isTicketBegun,
  readTicketDraft,
  type TicketAttachment,
  type TicketDraft,
  ticketDrafts,
  usePercentSent,
} from '@/Services/Support/unsentTickets'
import { compressMediaForUpload } from '@/Services/Uploads/compressMediaForUpload'

export const MOST_PHOTOS = 5
const LONGEST_VIDEO_SEC = 180

/** Enough to recognise a problem, with a third of the usual data. */
const VIDEO_BIT_RATE = 1_000_000

/** Compresses a file if that helps, and stores it permanently: the draft survives a restart. */
async function attachmentOf(media: PickedMedia): Promise<TicketAttachment> {
  const { address, ...small } = await compressMediaForUpload(media, { bitRate: VIDEO_BIT_RATE })
  const { name = media.name, mimeType = media.mimeType } = small
  const uri = await makeLasting(address, name).catch(() => address)
  return { uri, name, type: mimeType }
}

/** The draft of a new ticket. Topics preset by another screen have a separate draft each. */
export function useTicketDraft(params: RouteParams['SupportScreen']) {
  const { t } = useTranslation()
  const occasion = params?.autoTag ?? GENERAL
  const empty: TicketDraft = {
    tag: params?.autoTag ?? 'OTHER',
    description: params?.autoDescription ?? '',
    photos: [],
  }
  const { form: draft, edit } = usePersistedForm({
    store: ticketDrafts,
    place: occasion,
    empty,
    files: ['photos', 'video'],
    isLoss: isTicketBegun,
  })
  /** Reads the latest photos: some may be added or removed while a file is being compressed. */
  const photosNow = () => readTicketDraft(occasion)?.photos ?? []

  const [isAddingPhotos, runPhotos] = useBusy()
  const [isAddingVideo, runVideo] = useBusy()
  const explain = (error: unknown) => {
    console.warn('A file for a ticket could not be read', error)
    void showAlert(t('settingsScreen.alerts.errorTitle'), t('support.form.fileNotRead'))
  }

  const addPhotos = () =>
    runPhotos(async () => {
      const room = MOST_PHOTOS - photosNow().length
      const picked = await pickPhotos(room)
      for (const media of picked ?? []) {
        const photo = await attachmentOf(media)
        await edit({ photos: [...photosNow(), photo] })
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
      await edit({ video: { ...(await attachmentOf(picked)), duration } })
    }).catch(explain)

  return {
    occasion,
    draft,
    edit,
    /** The upload progress; `undefined` when nothing is being sent. */
    percent: usePercentSent(occasion),
    isAddingPhotos,
    isAddingVideo,
    addPhotos,
    addVideo,
    removePhoto: (uri: string) =>
      void edit({ photos: photosNow().filter((photo) => photo.uri !== uri) }),
    removeVideo: () => void edit({ video: undefined }),
  }
}

export type TicketForm = ReturnType<typeof useTicketDraft>
