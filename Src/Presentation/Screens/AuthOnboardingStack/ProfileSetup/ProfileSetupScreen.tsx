import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { serverNow } from '@/Core/Network'
import { logOut } from '@/Core/Session/logOut'
import { Store } from '@/Core/Store/store'
import { showAlert } from '@/Platform/dialogs/alert'
import { Picture } from '@/Platform/photos/Picture'
import { IC_LIGHT_BULB } from '@/Presentation/Assets/images'
import { getAdultMaximumDate } from '@/Presentation/Components/Form/birthDate'
import { ChoiceField } from '@/Presentation/Components/Form/ChoiceField'
import { DateField } from '@/Presentation/Components/Form/DateField'
import { Field } from '@/Presentation/Components/Form/Field'
import { PickBox } from '@/Presentation/Components/Form/PickBox'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { SpokenText } from '@/Presentation/Components/Texts/SpokenText'
import { useBusy } from '@/Presentation/Hooks/useBusy'
import { PlaceField } from '@/Presentation/Location/PlaceField'
import { completePlace } from '@/Presentation/Location/placeValue'
import { PicturesField } from '@/Presentation/Profile/PicturesField'
import { pickPicture } from '@/Presentation/Profile/pickPicture'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { AuthBackground } from '../components/AuthBackground'
import { FormButton } from '../components/FormButton'
import { TextLink } from '../components/TextLink'
import { handleProfileSetupNext } from './handleProfileSetupNext'
import { BLOOD_GROUPS, findProblems, GENDERS, MIN_AGE } from './profileForm'
import { useProfileForm } from './useProfileForm'

/** The profile form that new users fill in before they enter the app. */
export function ProfileSetupScreen() {
  const { t, language } = useTranslation('authOnboardingStack')
  const navigation = useAppNavigation()
  const params = useRouteParams<'ProfileSetupScreen'>()
  const { user, account, form, change, setPicture } = useProfileForm(params)
  const [isLeaving, runUnlessLeaving] = useBusy()
  /** Why sending the form failed. Stays visible while the person corrects it. */
  const [errorText, setErrorText] = useState<string>()
  const handleCoverUpload = async () => {
    const cover = await pickPicture({ width: 1600, height: 900 })
    if (cover) await setPicture('cover', cover)
  }
  const handleProfileUpload = async () => {
    const image = await pickPicture({ width: 800, height: 800, round: true })
    if (image) await setPicture('image', image)
  }

  const submit = useSubmit<keyof typeof form, void>({
    values: form,
    validate() {
      const problems = findProblems(form, account, new Date(serverNow()))
      const years = formatDigits(MIN_AGE, language)
      return Object.fromEntries(
        Object.entries(problems).map(([name, problem]) => [
          name,
          problem && t(`profileSetup.problems.${problem}`, { years }),
        ]),
      )
    },
    async send() {
      // If the map service does not find the place, such as a small village, send it as typed.
      const place = await completePlace(form)
      await handleProfileSetupNext(navigation, { ...form, ...place }, account)
    },
    onFailure(reason) {
      setErrorText(reason)
      void showAlert(t('signIn.errorTitle'), reason)
    },
  })

  const texts = 'screens.RegisterProfileSetupScreen.content'
  const fields = `${texts}.inputFields` as const
  return (
    <AuthBackground testID="ProfileSetupScreen" spaceAbove={24}>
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

      <View style={styles.fields}>
        <TextField
          label={t(`${fields}.fullName.title`)}
          required
          {...submit.field('name')}
          placeholder={t(`${fields}.fullName.placeholder`)}
          value={form.name}
          onChangeText={(name) => change({ name })}
          autoCapitalize="words"
          autoComplete="name"
          returnKeyType="done"
        />
        {account.isIdentifiedByPhone ? (
          <AccountField label={t('profileSetup.phone')} text={account.phone} />
        ) : account.email ? (
          <AccountField label={t('profileSetup.email')} text={account.email} />
        ) : (
          <TextField
            label={t('profileSetup.email')}
            required
            {...submit.field('email')}
            placeholder={t('profileSetup.emailHint')}
            value={form.email}
            onChangeText={(email) => change({ email })}
            keyboardType="email-address"
            autoComplete="email"
          />
        )}
        <DateField
          label={t(`${fields}.dateOfBirth.title`)}
          required
          {...submit.field('birthDate')}
          value={form.birthDate}
          max={getAdultMaximumDate()}
          byYear
          onChange={(birthDate) => change({ birthDate })}
        />
        <ChoiceField
          label={t(`${fields}.gender.title`)}
          required
          {...submit.field('gender')}
          options={GENDERS}
          labelOf={(gender) => t(`profileSetup.genders.${gender}`)}
          value={form.gender}
          onChoose={(gender) => change({ gender })}
        />
        <ChoiceField
          label={t(`${fields}.bloodGroup.title`)}
          required
          {...submit.field('bloodGroup')}
          placeholder={t(`${fields}.bloodGroup.placeholder`)}
          options={BLOOD_GROUPS}
          labelOf={(group) => group}
          value={form.bloodGroup}
          onChoose={(bloodGroup) => change({ bloodGroup })}
        />
        <PlaceField
          label={t(`${fields}.location.title`)}
          {...submit.field('location')}
          placeholder={t(`${fields}.location.placeholder`)}
          autoLocate
          value={form}
          onChange={(place) => change({ ...place, location: place.location ?? '' })}
        />
        {errorText && (
          <SpokenText variant="semiRegular" color="errorText">
            {errorText}
          </SpokenText>
        )}
      </View>
      <FormButton
        label={t(`${texts}.actionButton`)}
        busy={submit.busy}
        disabled={isLeaving}
        onPress={() => {
          setErrorText(undefined)
          return submit.press()
        }}
        style={styles.button}
      />
      <TextLink
        label={t('profileSetup.otherAccount')}
        onPress={() => runUnlessLeaving(() => Store.dispatch(logOut()))}
      />
    </AuthBackground>
  )
}

/** The phone number or e-mail address of the account, which cannot be changed here. */
function AccountField({ label, text }: { label: string; text: string }) {
  return (
    <Field label={label}>
      <PickBox label={label} text={text} placeholder="" icon="lock-closed-outline" />
    </Field>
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
  fields: { gap: 16 },
  button: { marginTop: 28 },
})
