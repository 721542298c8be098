import { useRef, useState } from 'react'
import { StyleSheet, type TextInput, View } from 'react-native'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { logOut } from '@/Core/Session/logOut'
import { Store } from '@/Core/Store/store'
import { showAlert } from '@/Platform/dialogs/alert'
import { pickDate } from '@/Platform/dialogs/datePicker'
import { Picture } from '@/Platform/photos/Picture'
import { IC_LIGHT_BULB } from '@/Presentation/Assets/images'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { getAdultMaximumDate } from '@/Presentation/Components/Form/birthDate'
import { ChoiceField } from '@/Presentation/Components/Form/ChoiceField'
import { ChoiceSheet } from '@/Presentation/Components/Form/ChoiceSheet'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { SpokenText } from '@/Presentation/Components/SpokenText'
import { useBusy } from '@/Presentation/Hooks/useBusy'
import { LocationPicker } from '@/Presentation/Location/LocationPicker'
import { PicturesField } from '@/Presentation/Profile/PicturesField'
import { pickPicture } from '@/Presentation/Profile/pickPicture'
import { dayText } from '@/Presentation/Translations/dates'
import { inDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { AuthGround } from '../components/AuthGround'
import { FormButton } from '../components/FormButton'
import { TextLink } from '../components/TextLink'
import { handleProfileSetupNext } from './handleProfileSetupNext'
import { BLOOD_GROUPS, GENDERS, problemWith, YOUNGEST } from './profileForm'
import { useProfileForm } from './useProfileForm'

/** What an account tells of its person before it enters the app. */
export function ProfileSetupScreen() {
  const { t, language } = useTranslation('authOnboardingStack')
  const navigation = useAppNavigation()
  const params = useRouteParams<'ProfileSetupScreen'>()
  const { user, account, form, change, takePicture, typePlace, withTypedPlace } =
    useProfileForm(params)
  const [sheet, setSheet] = useState<'gender' | 'bloodGroup' | null>(null)
  const [error, setError] = useState<{ text: string; isOfPlace: boolean }>()
  const [busy, run] = useBusy()
  const typed = { name: useRef<TextInput>(null), email: useRef<TextInput>(null) }

  const chooseBirthDate = async () => {
    const latest = getAdultMaximumDate()
    const birthDate = await pickDate({
      mode: 'date',
      value: form.birthDate ?? latest,
      max: latest,
      title: t('profileSetup.birthDateTitle'),
      byYear: true,
    })
    if (birthDate) change({ birthDate })
  }
  const handleCoverUpload = async () => {
    const cover = await pickPicture({ width: 1600, height: 900 })
    if (cover) await takePicture('cover', cover)
  }
  const handleProfileUpload = async () => {
    const image = await pickPicture({ width: 800, height: 800, round: true })
    if (image) await takePicture('image', image)
  }

  const next = async () => {
    const problem = problemWith(form, account, new Date())
    if (problem) {
      const years = inDigits(YOUNGEST, language)
      await showAlert(t(`profileSetup.problems.${problem}`, { years }))
      if (problem === 'name' || problem === 'email') typed[problem].current?.focus()
      return
    }
    await run(async () => {
      setError(undefined)
      const complete = await withTypedPlace()
      const text = complete
        ? await handleProfileSetupNext(navigation, complete, account)
        : t('profileSetup.problems.place')
      if (!text) return
      setError({ text, isOfPlace: !complete })
      void showAlert(t('signIn.errorTitle'), text)
    })
  }

  const texts = 'screens.RegisterProfileSetupScreen.content'
  const fields = `${texts}.inputFields` as const
  return (
    <AuthGround testID="ProfileSetupScreen" gap={24}>
      <CommonTypography
        role="heading"
        variant="heading3"
        fontFamily="Bold"
        color="text1"
        textStyle={styles.centred}
      >
        {t(`${texts}.heading`)}
      </CommonTypography>
      <View style={styles.hint}>
        <Picture source={IC_LIGHT_BULB} fit="contain" style={styles.bulb} />
        <CommonTypography
          variant="semiRegular"
          color="secondaryContent"
          textStyle={styles.hintText}
        >
          {t(`${texts}.subHeading`)}
        </CommonTypography>
      </View>

      <PicturesField
        cover={form.cover?.address}
        image={form.image?.address ?? user?.image}
        onPickCover={handleCoverUpload}
        onPickImage={handleProfileUpload}
      />

      <TextField
        ref={typed.name}
        label={t(`${fields}.fullName.title`)}
        placeholder={t(`${fields}.fullName.placeholder`)}
        value={form.name}
        onChangeText={(name) => change({ name })}
        autoCapitalize="words"
        autoComplete="name"
        returnKeyType="done"
      />
      {account.byPhone ? (
        <ChoiceField
          label={t('profileSetup.phone')}
          value={account.phone}
          icon="lock-closed-outline"
        />
      ) : account.email ? (
        <ChoiceField
          label={t('profileSetup.email')}
          value={account.email}
          icon="lock-closed-outline"
        />
      ) : (
        <TextField
          ref={typed.email}
          label={t('profileSetup.email')}
          placeholder={t('profileSetup.emailHint')}
          value={form.email}
          onChangeText={(email) => change({ email })}
          keyboardType="email-address"
          autoComplete="email"
        />
      )}
      <ChoiceField
        label={t(`${fields}.dateOfBirth.title`)}
        value={form.birthDate ? dayText(form.birthDate, language) : ''}
        icon="calendar-outline"
        onPress={chooseBirthDate}
      />
      <ChoiceField
        label={t(`${fields}.gender.title`)}
        value={form.gender && t(`profileSetup.genders.${form.gender}`)}
        icon={sheet === 'gender' ? 'chevron-up' : 'chevron-down'}
        isOpen={sheet === 'gender'}
        onPress={() => setSheet('gender')}
      />
      <ChoiceField
        label={t(`${fields}.bloodGroup.title`)}
        invitation={t(`${fields}.bloodGroup.placeholder`)}
        value={form.bloodGroup}
        icon={sheet === 'bloodGroup' ? 'chevron-up' : 'chevron-down'}
        isOpen={sheet === 'bloodGroup'}
        onPress={() => setSheet('bloodGroup')}
      />
      <CommonTypography
        variant="semiRegular"
        fontFamily="Medium"
        color="text1"
        textStyle={styles.label}
      >
        {t(`${fields}.location.title`)}
      </CommonTypography>
      <LocationPicker
        value={form.location}
        placeholder={t(`${fields}.location.placeholder`)}
        error={error?.isOfPlace ? error.text : undefined}
        autoLocateOnMount
        onTyping={typePlace}
        onLocationSelect={(latitude, longitude, location) =>
          change({ latitude, longitude, location })
        }
      />
      {error && !error.isOfPlace && (
        <SpokenText isUrgent variant="small" color="error" style={styles.error}>
          {error.text}
        </SpokenText>
      )}
      <FormButton
        label={t(`${texts}.actionButton`)}
        busy={busy}
        onPress={next}
        style={styles.button}
      />
      <TextLink
        label={t('profileSetup.otherAccount')}
        onPress={() => run(() => Store.dispatch(logOut()))}
      />

      <ChoiceSheet
        title={t('profileSetup.genderTitle')}
        visible={sheet === 'gender'}
        onClose={() => setSheet(null)}
        options={GENDERS}
        labelOf={(gender) => t(`profileSetup.genders.${gender}`)}
        chosen={form.gender}
        onChoose={(gender) => change({ gender })}
      />
      <ChoiceSheet
        title={t('profileSetup.bloodGroupTitle')}
        visible={sheet === 'bloodGroup'}
        onClose={() => setSheet(null)}
        options={BLOOD_GROUPS}
        labelOf={(group) => group}
        chosen={form.bloodGroup}
        onChoose={(bloodGroup) => change({ bloodGroup })}
      />
    </AuthGround>
  )
}

const styles = StyleSheet.create({
  centred: { textAlign: 'center' },
  hint: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    marginTop: 8,
    marginBottom: 20,
  },
  hintText: { flexShrink: 1, lineHeight: 20 },
  bulb: { width: 18, height: 18 },
  label: { marginLeft: 4, marginBottom: 8 },
  error: { marginTop: 12 },
  button: { marginTop: 28 },
})
