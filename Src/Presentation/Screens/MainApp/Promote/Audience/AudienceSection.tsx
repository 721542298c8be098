import { type ReactNode, useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { Chip } from '@/Presentation/Components/Choices/Chip'
import { ChoiceChips } from '@/Presentation/Components/Choices/ChoiceChips'
import { RadioRow } from '@/Presentation/Components/Choices/RadioRow'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { SettingsRow, ToggleRow } from '@/Presentation/Components/Rows/SettingsRows'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import {
  type AudienceChoice,
  applySavedAudience,
  chooseManually,
  chooseMode,
} from '@/Services/Ads/audienceChoice'
import { overwriteAudience, useSavedAudiences } from '@/Services/Ads/audiences'
import { findCategoryByName, toggleInterest } from '@/Services/Ads/interestGroups'
import { isGlobal, RADIUS_LIMITS_KM } from '@/Services/Ads/targeting'
import { ageText, formatAudienceMeta, placeText } from '../adTexts'
import { interestName, interestPath } from '../interestNames'
import { SliderRow } from '../SliderRow'
import { AgeFields } from './AgeFields'
import { AudiencePlaceSheet } from './AudiencePlaceSheet'
import { AudienceSheet } from './AudienceSheet'
import { audienceTitle } from './audienceTitle'
import { InterestsSheet } from './InterestsSheet'
import { NameSheet } from './NameSheet'
import { useInterestGroups } from './useInterestGroups'

const MODES = ['advantage', 'manual'] as const
const GENDERS = ['all', 'men', 'women'] as const
/** How many saved audiences are offered below the `MODES`. A list of all is at the card's end. */
const MAX_OFFERED = 2

interface AudienceSectionProps {
  choice: AudienceChoice
  onChange(choice: AudienceChoice): void
  onOpenEditor(mode: 'create' | AudienceChoice['mode']): void
}

/** Shows and changes who will see the promotion. */
export function AudienceSection({ choice, onChange, onOpenEditor }: AudienceSectionProps) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const [sheet, setSheet] = useState<'audiences' | 'interests' | 'name' | 'place'>()
  const close = () => setSheet(undefined)
  const groups = useInterestGroups()
  const saved = useSavedAudiences()

  const { mode, savedAudienceId, targeting } = choice
  const { gender, interests, categoryIds, radiusKm, age, advantagePlus } = targeting
  const change = (fields: Partial<typeof targeting>) =>
    onChange({ ...choice, targeting: { ...targeting, ...fields } })
  const interestCount = Math.max(interests.length, categoryIds.length)
  const summary = t('audience.summary', {
    gender: gender === 'all' ? t('audience.allGenders') : t(`audience.genders.${gender}`),
    interests: interests.length
      ? t('audience.interestCount', {
          count: formatDigits(interestCount, language),
        })
      : t('audience.noInterests'),
  })
  const categoryOf = (name: string) => findCategoryByName(name, groups.value ?? [], categoryIds)

  return (
    <Card
      title={t('audience.title')}
      end={
        <RoundButton
          icon="information-circle-outline"
          label={t('audience.about')}
          size={36}
          onPress={() => setSheet('audiences')}
        />
      }
    >
      <View role="radiogroup" aria-label={t('audience.title')} style={styles.modes}>
        {MODES.map((key) => (
          <RadioRow
            isSmall
            key={key}
            title={t(`audience.${key}`)}
            text={t(`audience.${key}Text`)}
            isChosen={mode === key}
            onPress={() => onChange(chooseMode(choice, key))}
          />
        ))}
        {saved.slice(0, MAX_OFFERED).map((audience) => (
          <RadioRow
            isSmall
            key={audience.id}
            title={audience.name}
            text={formatAudienceMeta(audience.targeting, language, t)}
            isChosen={mode === 'saved' && savedAudienceId === audience.id}
            onPress={() => onChange(applySavedAudience(audience))}
          />
        ))}
      </View>

      <View style={[styles.now, { borderColor: palette.base_300 }]}>
        <View style={styles.grows}>
          <CommonTypography variant="semiRegular" fontFamily="Bold">
            {audienceTitle(choice, t)}
          </CommonTypography>
          <CommonTypography variant="small" color="secondaryContent">
            {formatAudienceMeta(targeting, language, t)}
          </CommonTypography>
          <CommonTypography variant="small" color="secondaryContent">
            {t(advantagePlus ? 'audience.on' : 'audience.off')}
          </CommonTypography>
        </View>
        <SmallButton label={t('audience.edit')} onPress={() => onOpenEditor(mode)} />
      </View>
      <View style={styles.buttons}>
        <SmallButton
          label={t('audience.seeAll')}
          onPress={() => setSheet('audiences')}
          style={styles.button}
        />
        <SmallButton
          label={t('audience.createNew')}
          onPress={() => onOpenEditor('create')}
          style={styles.button}
        />
      </View>

      <CommonTypography role="heading" fontFamily="Bold">
        {t('audience.details')}
      </CommonTypography>
      <View style={styles.rows}>
        <ToggleRow
          icon="sparkles-outline"
          title={t('audience.advantage')}
          text={t('audience.expand')}
          value={advantagePlus}
          onChange={(isOn) => change({ advantagePlus: isOn })}
        />
        <SettingsRow
          icon="people-outline"
          title={t('audience.editAudience')}
          text={summary}
          onPress={() => setSheet('interests')}
        />
        <SettingsRow
          icon={isGlobal(targeting) ? 'globe-outline' : 'location-outline'}
          title={t('audience.location')}
          text={isGlobal(targeting) ? t('audience.global') : placeText(targeting, language, t)}
          onPress={() => setSheet('place')}
        />
      </View>
      {!isGlobal(targeting) && (
        <SliderRow
          label={t('audience.radius')}
          formatValue={(km) => t('audience.km', { count: formatDigits(km, language) })}
          value={radiusKm}
          min={RADIUS_LIMITS_KM.min}
          max={RADIUS_LIMITS_KM.max}
          onChange={(km) => onChange(chooseManually(choice, { radiusKm: km }))}
        />
      )}

      <Section title={t('audience.gender')} end={t('audience.genderText')}>
        <ChoiceChips
          label={t('audience.gender')}
          options={GENDERS.map((value) => ({ value, text: t(`audience.genders.${value}`) }))}
          chosen={gender}
          onChoose={(value) => change({ gender: value })}
        />
      </Section>

      <Section title={t('audience.age')} end={ageText(age, language, t)}>
        <AgeFields age={age} onChange={(next) => change({ age: next })} />
      </Section>

      <Section title={t('audience.interests')}>
        {interests.length ? (
          <View style={styles.pills}>
            {interests.map((name) => (
              <Chip
                key={name}
                role="checkbox"
                text={interestPath(categoryOf(name)?.displayLabel ?? name, language)}
                label={t('audience.removeInterest', { name: interestName(name, language) })}
                isChosen
                onPress={() =>
                  onChange(
                    chooseManually(
                      choice,
                      toggleInterest({ interests, categoryIds }, name, categoryOf(name)?.id),
                    ),
                  )
                }
              />
            ))}
          </View>
        ) : (
          <SecondaryText>{t('audience.noneChosen')}</SecondaryText>
        )}
        <SmallButton
          icon="add"
          label={t('audience.addInterests')}
          onPress={() => setSheet('interests')}
          style={styles.start}
        />
      </Section>

      <View style={[styles.now, { borderColor: palette.base_300 }]}>
        <View style={styles.grows}>
          <CommonTypography variant="semiRegular" fontFamily="Bold">
            {t('audience.createTitle')}
          </CommonTypography>
          <CommonTypography variant="small" color="secondaryContent">
            {t('audience.createText')}
          </CommonTypography>
        </View>
        <SmallButton label={t('audience.create')} onPress={() => setSheet('name')} />
      </View>
      {saved.length > 0 && (
        <Section title={t('audience.savedTitle')}>
          {saved.map((audience) => {
            const isChosen = mode === 'saved' && savedAudienceId === audience.id
            return (
              <Pressable
                key={audience.id}
                role="button"
                aria-selected={isChosen}
                onPress={() => onChange(applySavedAudience(audience))}
                style={({ pressed }) => [
                  styles.saved,
                  isChosen && { backgroundColor: `${palette.primary}14` },
                  pressed && styles.pressed,
                ]}
              >
                <View style={styles.grows}>
                  <CommonTypography variant="semiRegular" fontFamily="Bold">
                    {audience.name}
                  </CommonTypography>
                  <CommonTypography variant="small" color="secondaryContent">
                    {formatAudienceMeta(audience.targeting, language, t)}
                  </CommonTypography>
                </View>
                <Icon
                  name={isChosen ? 'checkmark-circle' : 'chevron-forward'}
                  size={20}
                  color={isChosen ? palette.primary : palette.secondaryContent}
                />
              </Pressable>
            )
          })}
        </Section>
      )}

      <AudienceSheet
        visible={sheet === 'audiences'}
        onClose={close}
        choice={choice}
        saved={saved}
        onChange={onChange}
        onEdit={() => onOpenEditor(mode)}
        onCreate={() => onOpenEditor('create')}
      />
      <InterestsSheet
        visible={sheet === 'interests'}
        onClose={close}
        groups={groups}
        chosen={{ interests, categoryIds }}
        onChange={(chosen) => onChange(chooseManually(choice, chosen))}
        onClear={() => change({ interests: [], categoryIds: [] })}
      />
      <NameSheet
        currentName={targeting.audienceName}
        visible={sheet === 'name'}
        onClose={close}
        onSave={(name) => overwriteAudience(targeting, name)}
      />
      <AudiencePlaceSheet
        visible={sheet === 'place'}
        onClose={close}
        allowsGlobal
        targeting={targeting}
        onChange={(place) => onChange(chooseManually(choice, place))}
      />
    </Card>
  )
}

interface SectionProps {
  title: string
  end?: string
  children: ReactNode
}

/** A part of the card, with a title. */
function Section({ title, end, children }: SectionProps) {
  return (
    <View style={styles.section}>
      <View style={styles.between}>
        <CommonTypography variant="semiRegular" fontFamily="Bold">
          {title}
        </CommonTypography>
        {end && (
          <CommonTypography variant="semiRegular" color="secondaryContent">
            {end}
          </CommonTypography>
        )}
      </View>
      {children}
    </View>
  )
}

const styles = StyleSheet.create({
  modes: { gap: 8 },
  now: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 12,
    borderWidth: 1,
    borderRadius: 14,
  },
  grows: { flex: 1 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  button: { flexGrow: 1 },
  // Cancels the card's padding: the rows have their own.
  rows: { marginHorizontal: -16 },
  section: { gap: 8 },
  between: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    columnGap: 12,
  },
  pills: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  start: { alignSelf: 'flex-start' },
  saved: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 52,
    paddingHorizontal: 10,
    paddingVertical: 8,
    marginHorizontal: -10,
    borderRadius: 12,
  },
  pressed: { opacity: 0.7 },
})
