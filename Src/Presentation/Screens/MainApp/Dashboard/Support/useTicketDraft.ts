import type { RouteParams } from '@/Core/Navigation/routes'
import { showAlert } from '@/Platform/dialogs/alert'
import { makeLasting } from '@/Platform/files/files'
import { type PickedMedia, pickMedia } from '@/Platform/photos/mediaPicker'
import { usePersistedForm } from '@/Presentation/Components/Form/usePersistedForm'
import { pickPhotos } from '@/Presentation/Components/Pictures/pickPhotos'
import { useBusy } from '@/Presentation/Hooks/useBusy'
import { useTranslation } from '@/Presentation/Translations/translator'
import {
  GENERAL_TOPIC,
  hasTicketContent,
  readTicketDraft,
  type TicketAttachment,
  type TicketDraft,
  ticketDrafts,
  useUploadPercent,
} from '@/Services/Support/unsentTickets'
import { compressMediaForUpload } from '@/Services/Uploads/compressMediaForUpload'

export const MAX_PHOTOS = 5
const MAX_VIDEO_SEC = 180

/** Enough to recognise a problem, with a third of the usual data. */
const VIDEO_BIT_RATE = 1_000_000

/** Compresses a file if that helps, and stores it permanently: the draft survives a restart. */
async function prepareAttachment(media: PickedMedia): Promise<TicketAttachment> {
  const { address, ...compressed } = await compressMediaForUpload(media, {
    bitRate: VIDEO_BIT_RATE,
  })
  const { name = media.name, mimeType = media.mimeType } = compressed
  const uri = await makeLasting(address, name).catch(() => address)
  return { uri, name, type: mimeType }
}

/** The draft of a new ticket. Topics preset by another screen have a separate draft each. */
export function useTicketDraft(params: RouteParams['SupportScreen']) {
  const { t } = useTranslation()
  const draftKey = params?.autoTag ?? GENERAL_TOPIC
  const empty: TicketDraft = {
    tag: params?.autoTag ?? 'OTHER',
    description: params?.autoDescription ?? '',
    photos: [],
  }
  const { form: draft, edit: editDraft } = usePersistedForm({
    store: ticketDrafts,
    storageKey: draftKey,
    empty,
    files: ['photos', 'video'],
    isWorthKeeping: hasTicketContent,
  })
  /** Reads the latest photos: some may be added or removed while a file is being compressed. */
  const latestPhotos = () => readTicketDraft(draftKey)?.photos ?? []

  const [isAddingPhotos, runUnlessAddingPhotos] = useBusy()
  const [isAddingVideo, runUnlessAddingVideo] = useBusy()
  const showReadError = (error: unknown) => {
    console.warn('A file for a ticket could not be read', error)
    void showAlert(t('settingsScreen.alerts.errorTitle'), t('support.form.fileNotRead'))
  }

  const addPhotos = () =>
    runUnlessAddingPhotos(async () => {
      const maxPicked = MAX_PHOTOS - latestPhotos().length
      const picked = await pickPhotos(maxPicked)
      for (const media of picked ?? []) {
        const photo = await prepareAttachment(media)
        await editDraft({ photos: [...latestPhotos(), photo] })
      }
    }).catch(showReadError)

  const addVideo = () =>
    runUnlessAddingVideo(async () => {
      const [picked] = (await pickMedia({ kinds: 'videos' })) ?? []
      if (!picked) return
      const duration = picked.durationSec ?? 0
      if (duration > MAX_VIDEO_SEC) {
        return showAlert(t('support.form.videoTooLong'), t('support.form.videoTooLongMessage'))
      }
      await editDraft({ video: { ...(await prepareAttachment(picked)), duration } })
    }).catch(showReadError)

  return {
    draftKey,
    draft,
    edit: editDraft,
    /** The upload progress; `undefined` when nothing is being sent. */
    percent: useUploadPercent(draftKey),
    isAddingPhotos,
    isAddingVideo,
    addPhotos,
    addVideo,
    removePhoto: (uri: string) =>
      void editDraft({ photos: latestPhotos().filter((photo) => photo.uri !== uri) }),
    removeVideo: () => void editDraft({ video: undefined }),
  }
}

export type TicketForm = ReturnType<typeof useTicketDraft>
