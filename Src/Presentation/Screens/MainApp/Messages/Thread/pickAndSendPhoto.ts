import { showToast } from '@/Platform/dialogs/toast'
import { fileInfo, makeLastingCopy } from '@/Platform/files/files'
import { pickMedia } from '@/Platform/photos/mediaPicker'
import { resizePhoto } from '@/Platform/photos/resizePhoto'
import { translator } from '@/Presentation/Translations/translator'
import { waitUntilAppUnlocked } from '@/Services/AppLock/appLock'
import { sendMessageInConversation } from '@/Services/Messages/outbox'

/** Sharp enough for a phone's screen, small enough for mobile data. */
const LIMITS = { maxWidth: 1280, maxHeight: 1280, quality: 0.72 }

/** Lets the person choose a photo, adds it to the chat and uploads it in the background. */
export async function pickAndSendPhoto(conversationId: string): Promise<void> {
  try {
    const [photo] = (await pickMedia({ kinds: 'photos' })) ?? []
    if (!photo) return
    await waitUntilAppUnlocked()
    const resized = await resizePhoto(photo.address, LIMITS)
    const type = (await fileInfo(resized))?.mimeType ?? 'image/jpeg'
    const name = `tarntalk-photo-${Date.now()}.${type.split('/')[1] ?? 'jpg'}`
    // The upload may have to wait until after a restart, so it needs a copy outside the caches.
    // If copying fails, as on a full phone, the cached file is sent.
    const uri = await makeLastingCopy(resized, name).catch(() => resized)
    sendMessageInConversation({
      conversationId,
      content: { kind: 'image', imageUrl: uri },
      file: { uri, type, name },
    })
  } catch (error) {
    console.warn('A photo was not taken into a chat', error)
    const t = translator.getT()
    const message = t('messages.photoNotSentHint')
    showToast({ title: t('messages.photoNotSent'), message, preset: 'error' })
  }
}
