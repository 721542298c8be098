import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useActiveProfile } from '@/Core/ActiveProfile/ActiveProfile'
import { useClose } from '@/Core/Navigation/routes'
import { showToast } from '@/Platform/dialogs/toast'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { FormScroll } from '@/Platform/touch/keyboard'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { ChoiceField } from '@/Presentation/Components/Form/ChoiceField'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { usePersistedForm } from '@/Presentation/Components/Form/usePersistedForm'
import { FieldError, useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { useConfirmClose } from '@/Presentation/Hooks/useConfirmClose'
import { useHideTabBarOnFocus } from '@/Presentation/Hooks/useHideTabBarOnFocus'
import { PlaceField } from '@/Presentation/Location/PlaceField'
import { completePlace, type PlaceValue } from '@/Presentation/Location/placeValue'
import { PicturesField } from '@/Presentation/Profile/PicturesField'
import {
  CREATE_PAGE_CATEGORIES,
  categoryLabel,
  type PageCategory,
} from '@/Presentation/Profile/pageCategories'
import { pickPicture } from '@/Presentation/Profile/pickPicture'
import { useTranslation } from '@/Presentation/Translations/translator'
import { isCreateInFlight } from '@/Services/idempotentCreate'
import { toActivePage } from '@/Services/Profiles/ownProfile'
import { pageCreator, pageDrafts, previousPageIdStore } from './pageCreator'

interface PageForm extends PlaceValue {
  name: string
  category: PageCategory | ''
  bio: string
  website: string
  image?: PickedMedia
  cover?: PickedMedia
}

const EMPTY: PageForm = { name: '', category: '', bio: '', website: '' }

/** Whether anything was entered. Ignores the place, which is filled in automatically. */
const hasInput = ({ name, category, bio, website, image, cover }: PageForm) =>
  Boolean(name || category || bio || website || image || cover)

/** Creates a page and makes it the active profile. */
export function CreatePageScreen() {
  useHideTabBarOnFocus()
  const { t } = useTranslation()
  const { bottom } = useSafeAreaInsets()
  const close = useClose()
  const { setProfile } = useActiveProfile()
  const {
    form,
    edit,
    forget: forgetDraft,
  } = usePersistedForm<PageForm>({
    store: pageDrafts,
    storageKey: 'form',
    empty: EMPTY,
    files: ['image', 'cover'],
    isWorthKeeping: hasInput,
  })
  const [createPage] = useState(pageCreator)

  const { name, category, bio, website, image, cover } = form
  const submit = useSubmit({
    values: form,
    validate: () => ({
      name: !name.trim() && t('editProfile.pageNameMissing'),
      category: !category && t('editProfile.categoryMissing'),
      location: !form.location?.trim() && t('editProfile.locationMissing'),
    }),
    async send() {
      const place = await completePlace(form)
      if (!place) throw new FieldError({ location: t('places.nothingFound') })
      return createPage({
        name: name.trim(),
        category,
        bio: bio.trim() || undefined,
        website: website.trim() || undefined,
        location: place.location.trim(),
        latitude: place.latitude,
        longitude: place.longitude,
        imagePath: image?.address,
        imageMimeType: image?.mimeType,
        imageFileName: image?.name,
        coverPhotoPath: cover?.address,
        coverPhotoMimeType: cover?.mimeType,
        coverPhotoFileName: cover?.name,
      })
    },
    onSuccess(page) {
      // Keep the draft while an edited version of it is still being sent.
      if (!isCreateInFlight(previousPageIdStore)) forgetDraft()
      setProfile({ type: 'page', page: toActivePage(page) })
      showToast({
        title: t('editProfile.pageCreated'),
        message: t('editProfile.switchedTo', { name: page.name }),
        preset: 'done',
      })
      close()
    },
    failureTitle: t('editProfile.pageNotCreated'),
    unknownOutcomeDialog: [t('shared.unclear'), t('shared.tryAgainSafely')],
  })
  const leave = useConfirmClose(
    hasInput(form) &&
      !submit.busy && {
        title: t('editProfile.discard'),
        message: t('editProfile.discardMessage'),
        button: t('editProfile.discardNow'),
      },
    () => {
      // Keep the draft while it is being sent: the request may still fail.
      if (submit.busy) return
      forgetDraft()
      previousPageIdStore.write()
    },
  )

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
          required
          {...submit.field('name')}
          placeholder={t('editProfile.pageNameHint')}
          autoCapitalize="words"
          maxLength={50}
          value={form.name}
          onChangeText={(name) => edit({ name })}
        />
        <ChoiceField
          label={t('editProfile.pageCategory')}
          required
          {...submit.field('category')}
          placeholder={t('editProfile.chooseCategory')}
          options={CREATE_PAGE_CATEGORIES}
          labelOf={(category) => categoryLabel(category, t)}
          value={category}
          onChoose={(category) => edit({ category })}
        />
        <PlaceField
          label={t('editProfile.pageLocation')}
          required
          {...submit.field('location')}
          autoLocate
          value={form}
          onChange={edit}
        />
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
          loading={submit.busy}
          onPress={submit.press}
        />
      </FormScroll>
    </ScreenFrame>
  )
}

const styles = StyleSheet.create({ form: { gap: 18, padding: 16 } })
