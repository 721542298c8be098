import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { extractApiErrorMessage } from '@/Core/Network'
import { personId } from '@/Core/person'
import { dialogsUntilSignOut } from '@/Core/Session/dialogsUntilSignOut'
import { sessionNumber, throwIfSessionEnded } from '@/Core/Session/sessionNumber'
import { currentToken } from '@/Core/Session/token'
import { useTypedSelector } from '@/Core/Store/store'
import { Sheet } from '@/Platform/dialogs/Sheet'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { useIsMounted } from '@/Presentation/Hooks/useIsMounted'
import { useTranslation } from '@/Presentation/Translations/translator'
import { buildFormData } from '@/Services/buildFormData'
import { clearFetchMeCache } from '@/Services/Users/currentUser'
import { rememberSavedFields } from '@/Services/Users/justSaved'
import { updateUserProfile } from '@/Services/Users/profile'
import { appLocation } from './appLocation'
import { PlaceOnMap } from './PlaceOnMap'
import type { PickedLocation } from './pickedLocation'
import { usePickedPlace } from './usePickedPlace'

interface LocationPickerSheetProps {
  visible: boolean
  onClose(): void
  onSaved?(place: PickedLocation): void
}

/** A sheet that changes the person's location: in the app and, if signed in, in their profile. */
export function LocationPickerSheet({ visible, onClose, onSaved }: LocationPickerSheetProps) {
  return (
    <Sheet visible={visible} onClose={onClose} heights={['90%', '95%']} dragContent={false}>
      <Content onClose={onClose} onSaved={onSaved} />
    </Sheet>
  )
}

function Content({ onClose, onSaved }: Omit<LocationPickerSheetProps, 'visible'>) {
  const { t } = useTranslation()
  const [storedLocation] = useState(appLocation)
  const picked = usePickedPlace(storedLocation)
  const userId = useTypedSelector((state) => personId(state.user.user))
  const [isSaving, setSaving] = useState(false)
  const isMounted = useIsMounted()

  const save = async () => {
    setSaving(true)
    const session = sessionNumber()
    const { showAlert } = dialogsUntilSignOut()
    try {
      const { lat, lng, address: rawAddress } = await picked.waitForPlace()
      const address = rawAddress.trim()
      if (!address) {
        showAlert(t('places.nothingChosenTitle'), t('places.nothingChosenMessage'))
        return
      }
      storedLocation.setLocation(lat, lng, address)
      if (currentToken() && userId) {
        throwIfSessionEnded(session)
        const place = { location: address, latitude: lat, longitude: lng }
        await updateUserProfile(userId, buildFormData(place))
        rememberSavedFields(place)
        clearFetchMeCache()
      }
      onSaved?.({ address, latitude: lat, longitude: lng })
      // The person may have closed this sheet and opened it again: leave the new one open.
      if (isMounted()) onClose()
    } catch (error) {
      const reason = extractApiErrorMessage(error, t('places.notSavedMessage'))
      showAlert(t('places.notSavedTitle'), reason)
    } finally {
      setSaving(false)
    }
  }

  return (
    <PlaceOnMap title={t('places.changeTitle')} picked={picked} onClose={onClose}>
      <CommonButton
        label={t(isSaving ? 'places.saving' : 'places.save')}
        loading={isSaving}
        disabled={picked.isLocating}
        onPress={save}
        buttonStyle={styles.button}
      />
    </PlaceOnMap>
  )
}

const styles = StyleSheet.create({ button: { flex: 1 } })
