import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { FormScroll } from '@/Platform/touch/keyboard'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { ChoiceChips } from '@/Presentation/Components/Choices/ChoiceChips'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { SettingsRow, ToggleRow } from '@/Presentation/Components/Rows/SettingsRows'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useConfirmClose } from '@/Presentation/Hooks/useConfirmClose'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { groupDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { DEFAULT_LIMITS } from '@/Services/Ads/adsConfig'
import { saveAudience } from '@/Services/Ads/audiences'
import type { AdTargeting } from '@/Services/Ads/campaign'
import { calculateAdEstimate } from '@/Services/Ads/estimate'
import { toggleInterest } from '@/Services/Ads/interestGroups'
import { buildDefaultPlan } from '@/Services/Ads/promotion'
import { sanitizeTargeting } from '@/Services/Ads/targeting'
import { ageRangeText, formatAudienceMeta, interestsText, placeText } from '../adTexts'
import { AgeFields } from './AgeFields'
import { AudiencePlaceSheet } from './AudiencePlaceSheet'
import { LibrarySheet } from './LibrarySheet'

const GENDERS = ['all', 'men', 'women'] as const

/** Edits the audience of a promotion and returns it to the promotion form. */
export function AudienceEditorScreen() {
  const { t, language } = useTranslation()
  const navigation = useAppNavigation()
  const { bottom } = useSafeAreaInsets()
  const {
    mode = 'manual',
    savedAudienceId,
    initialTargeting = { locationName: 'Bangladesh', advantagePlus: mode !== 'manual' },
  } = useRouteParams<'AudienceEditorScreen'>() ?? {}
  const [initial] = useState(() => sanitizeTargeting(initialTargeting))
  const [targeting, setTargeting] = useState(initial)
  const [name, setName] = useState(initial.audienceName ?? '')
  const [sheet, setSheet] = useState<'interests' | 'place'>()
  const change = (fields: Partial<AdTargeting>) => setTargeting((prev) => ({ ...prev, ...fields }))
  const { age, gender, interests, categoryIds, advantagePlus } = targeting

  const isChanged = targeting !== initial || name !== (initial.audienceName ?? '')
  const leave = useConfirmClose(
    isChanged && {
      title: t('audience.editor.leaveTitle'),
      message: t('audience.editor.leave'),
      button: t('audience.editor.leaveYes'),
    },
  )

  const save = () => {
    const trimmedName = name.trim()
    const { audienceName: _, ...targetingWithoutName } = targeting
    const shouldSave = mode === 'create' || mode === 'saved' || trimmedName !== ''
    const savedAudience = shouldSave
      ? saveAudience(targetingWithoutName, trimmedName || t('audience.saved'), savedAudienceId)
      : undefined
    const result = {
      // A new key each time: the form applies each result once.
      key: String(Date.now()),
      mode: savedAudience
        ? ('saved' as const)
        : advantagePlus
          ? ('advantage' as const)
          : ('manual' as const),
      savedAudienceId: savedAudience?.id,
      targeting: savedAudience?.targeting ?? targetingWithoutName,
    }
    // `merge` keeps the form's other route parameters, such as the promoted post.
    navigation.navigate(
      'PromotePostScreen',
      { audienceEditResult: result },
      { pop: true, merge: true },
    )
  }

  return (
    <ScreenFrame
      name="AudienceEditorScreen"
      background="cards"
      title={t(`audience.editor.${mode}`)}
      onBack={leave}
      end={
        <SmallButton isMain label={t('audience.editor.save')} onPress={save} style={styles.save} />
      }
    >
      <FormScroll
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.form, { paddingBottom: bottom + 24 }]}
      >
        <AudienceSize targeting={targeting} />
        <Card title={t('audience.editor.details')}>
          <SecondaryText>{t('audience.editor.detailsText')}</SecondaryText>
          <TextField
            label={t('audience.name.label')}
            autoCapitalize="sentences"
            maxLength={60}
            value={name}
            onChangeText={setName}
          />
          <View style={styles.rows}>
            <ToggleRow
              icon="sparkles-outline"
              title={t('audience.advantage')}
              text={t('audience.editor.expand')}
              value={advantagePlus}
              onChange={(isOn) => change({ advantagePlus: isOn })}
            />
            <SettingsRow
              icon="location-outline"
              title={t('audience.editor.locations')}
              text={placeText(targeting, language, t)}
              onPress={() => setSheet('place')}
            />
            <SettingsRow
              icon="heart-outline"
              title={t('audience.interests')}
              text={interestsText(interests, language, t)}
              onPress={() => setSheet('interests')}
            />
          </View>
          <View style={styles.between}>
            <CommonTypography variant="semiRegular" fontFamily="Bold">
              {t('audience.age')}
            </CommonTypography>
            <CommonTypography variant="semiRegular" color="secondaryContent">
              {ageRangeText(age, language, t)}
            </CommonTypography>
          </View>
          <AgeFields age={age} onChange={(next) => change({ age: next })} />
          <CommonTypography variant="semiRegular" fontFamily="Bold">
            {t('audience.gender')}
          </CommonTypography>
          <ChoiceChips
            label={t('audience.gender')}
            options={GENDERS.map((value) => ({
              value,
              text: t(`audience.editor.genders.${value}`),
            }))}
            chosen={gender}
            onChoose={(value) => change({ gender: value })}
          />
        </Card>
        <Card title={t('audience.editor.summary')}>
          <SecondaryText>{formatAudienceMeta(targeting, language, t)}</SecondaryText>
        </Card>
      </FormScroll>
      <LibrarySheet
        visible={sheet === 'interests'}
        onClose={() => setSheet(undefined)}
        interests={interests}
        onToggle={(interest) => {
          const chosen = toggleInterest({ interests, categoryIds }, interest)
          // Clear the category ids, which would no longer match: library interests have none.
          if (chosen.interests !== interests) change({ ...chosen, categoryIds: [] })
        }}
      />
      <AudiencePlaceSheet
        visible={sheet === 'place'}
        onClose={() => setSheet(undefined)}
        targeting={targeting}
        onChange={change}
      />
    </ScreenFrame>
  )
}

/** The estimated size of the audience, for a campaign with the default budget. */
function AudienceSize({ targeting }: { targeting: AdTargeting }) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const plan = { ...buildDefaultPlan({}, DEFAULT_LIMITS), targeting }
  const { totalReachMin, totalReachMax } = calculateAdEstimate(plan)
  const hasInterests = targeting.interests.length > 0
  const colour = hasInterests ? '#16A34A' : '#D97706'
  return (
    <Card style={styles.size}>
      <CommonTypography variant="subHeading1" fontFamily="Bold">
        {`${groupDigits(totalReachMin, language)} - ${groupDigits(totalReachMax, language)}`}
      </CommonTypography>
      <CommonTypography variant="semiRegular" color="secondaryContent">
        {t('audience.editor.size')}
      </CommonTypography>
      <View style={[styles.note, { backgroundColor: palette.surface4 }]}>
        <Icon name={hasInterests ? 'checkmark-circle' : 'warning'} size={20} color={colour} />
        <CommonTypography variant="small" textStyle={styles.grows}>
          {t(hasInterests ? 'audience.editor.focused' : 'audience.editor.broad')}
        </CommonTypography>
      </View>
    </Card>
  )
}

const styles = StyleSheet.create({
  save: { marginRight: 8 },
  form: { gap: 12, padding: 16 },
  rows: { marginHorizontal: -16 },
  between: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  size: { alignItems: 'center', gap: 4 },
  note: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'stretch',
    gap: 10,
    marginTop: 8,
    padding: 12,
    borderRadius: 12,
  },
  grows: { flex: 1 },
})
