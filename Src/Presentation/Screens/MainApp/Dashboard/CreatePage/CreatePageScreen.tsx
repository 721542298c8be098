import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useActiveProfile } from '@/Core/ActiveProfile/ActiveProfile'
import { useClose } from '@/Core/Navigation/routes'
import { extractApiErrorMessage } from '@/Core/Network'
import { showAlert } from '@/Platform/dialogs/alert'
import { showToast } from '@/Platform/dialogs/toast'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { FormScroll } from '@/Platform/touch/keyboard'
import { CommonButton } from '@/Presentation/Components/CommonButton'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { ChoiceField } from '@/Presentation/Components/Form/ChoiceField'
import { ChoiceSheet } from '@/Presentation/Components/Form/ChoiceSheet'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { ScreenFrame } from '@/Presentation/Components/ScreenFrame'
import { useHideTabBarOnFocus } from '@/Presentation/Hooks/useHideTabBarOnFocus'
import { useLeaving } from '@/Presentation/Hooks/useLeaving'
import { LocationPicker } from '@/Presentation/Location/LocationPicker'
import { PicturesField } from '@/Presentation/Profile/PicturesField'
import {
  CREATE_PAGE_CATEGORIES,
  categoryLabel,
  type PageCategory,
} from '@/Presentation/Profile/pageCategories'
import { pickPicture } from '@/Presentation/Profile/pickPicture'
import { useTranslation } from '@/Presentation/Translations/translator'
import { activePageOf } from '@/Services/Profiles/ownProfile'
import { pageCreator } from './pageCreator'

interface PageForm {
  name: string
  category: PageCategory | ''
  bio: string
  website: string
  location: string
  latitude?: number
  longitude?: number
  image?: PickedMedia
  cover?: PickedMedia
}

const EMPTY: PageForm = { name: '', category: '', bio: '', website: '', location: '' }

function problemWith({ name, category, location, latitude, longitude }: PageForm) {
  if (!name.trim()) return 'pageNameMissing'
  if (!category) return 'categoryMissing'
  return location.trim() && latitude && longitude ? undefined : 'locationMissing'
}

/** Makes a page; from then on the person acts as it. */
export function CreatePageScreen() {
  useHideTabBarOnFocus()
  const { t } = useTranslation()
  const { bottom } = useSafeAreaInsets()
  const close = useClose()
  const { setProfile } = useActiveProfile()
  const [form, setForm] = useState(EMPTY)
  const [isChoosing, setChoosing] = useState(false)
  const [isSending, setSending] = useState(false)
  const [createPage] = useState(pageCreator)
  const edit = (fields: Partial<PageForm>) => setForm((latest) => ({ ...latest, ...fields }))

  const { name, category, bio, website, image, cover } = form
  const leave = useLeaving(
    Boolean(name || category || bio || website || image || cover) &&
      !isSending && {
        title: t('editProfile.discard'),
        message: t('editProfile.discardMessage'),
        yes: t('editProfile.discardNow'),
      },
  )

  const create = async () => {
    const problem = problemWith(form)
    if (problem) return showAlert(t('editProfile.required'), t(`editProfile.${problem}`))
    const { latitude, longitude } = form
    setSending(true)
    try {
      const fields = {
        name: name.trim(),
        category,
        bio: bio.trim() || undefined,
        website: website.trim() || undefined,
        location: form.location.trim(),
        latitude,
        longitude,
        imagePath: image?.address,
        imageMimeType: image?.mimeType,
        imageFileName: image?.name,
        coverPhotoPath: cover?.address,
        coverPhotoMimeType: cover?.mimeType,
        coverPhotoFileName: cover?.name,
      }
      const page = await createPage(fields)
      setProfile({ type: 'page', page: activePageOf(page) })
      showToast({
        title: t('editProfile.pageCreated'),
        message: t('editProfile.switchedTo', { name: page.name }),
        preset: 'done',
      })
      close()
    } catch (error) {
      const why = extractApiErrorMessage(error, t('editProfile.pageNotCreated'))
      void showAlert(t('settingsScreen.alerts.errorTitle'), why)
    } finally {
      setSending(false)
    }
  }

  return (
    <ScreenFrame name="CreatePageScreen" title={t('editProfile.createPage')} onBack={leave}>
      <FormScroll contentContainerStyle={[styles.form, { paddingBottom: bottom + 32 }]}>
        <PicturesField
          isPage
          cover={form.cover?.address}
          image={form.image?.address}
          onPickCover={async () => {
            const cover = await pickPicture({ width: 1600, height: 900 })
            if (cover) edit({ cover })
          }}
          onPickImage={async () => {
            const image = await pickPicture({ width: 800, height: 800, round: true })
            if (image) edit({ image })
          }}
        />
        <TextField
          label={t('editProfile.pageName')}
          placeholder={t('editProfile.pageNameHint')}
          autoCapitalize="words"
          maxLength={50}
          value={form.name}
          onChangeText={(name) => edit({ name })}
        />
        <ChoiceField
          label={t('editProfile.pageCategory')}
          invitation={t('editProfile.chooseCategory')}
          value={categoryLabel(form.category, t)}
          icon="chevron-down"
          isOpen={isChoosing}
          onPress={() => setChoosing(true)}
        />
        <CommonTypography variant="semiRegular" fontFamily="Medium" textStyle={styles.label}>
          {t('editProfile.pageLocation')}
        </CommonTypography>
        <View style={styles.location}>
          <LocationPicker
            value={form.location}
            autoLocateOnMount
            onLocationSelect={(latitude, longitude, location) =>
              edit({ latitude: latitude || undefined, longitude: longitude || undefined, location })
            }
          />
        </View>
        <TextField
          label={t('editProfile.pageBio')}
          placeholder={t('editProfile.pageBioHint')}
          autoCapitalize="sentences"
          autoCorrect
          multiline
          maxLength={250}
          value={form.bio}
          onChangeText={(bio) => edit({ bio })}
        />
        <TextField
          label={t('editProfile.website')}
          placeholder={t('editProfile.addressHint')}
          keyboardType="url"
          value={form.website}
          onChangeText={(website) => edit({ website })}
        />
        <CommonButton
          label={t('editProfile.createPage')}
          loading={isSending}
          disabled={isSending}
          onPress={() => void create()}
        />
      </FormScroll>
      <ChoiceSheet
        visible={isChoosing}
        onClose={() => setChoosing(false)}
        title={t('editProfile.category')}
        options={CREATE_PAGE_CATEGORIES}
        labelOf={(category) => categoryLabel(category, t)}
        chosen={form.category}
        onChoose={(category) => edit({ category })}
      />
    </ScreenFrame>
  )
}

const styles = StyleSheet.create({
  form: { padding: 16 },
  label: { marginBottom: 8 },
  location: { marginBottom: 16 },
})
