import { useState } from 'react'
import { Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useHideTabBarOnFocus } from '@/Presentation/Hooks/useHideTabBarOnFocus'
import { DANGER, surfaceColour } from '@/Presentation/Theme/palettes'
import { useIsNarrow } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'

const MEASURES = [
  { line: 'scanned', icon: 'scan-outline', colour: '#3B82F6' },
  { line: 'moderated', icon: 'people-outline', colour: '#8B5CF6' },
  { line: 'reported', icon: 'megaphone-outline', colour: DANGER },
] as const

const ENTRIES = [
  { name: 'policy', icon: 'shield-outline' },
  { name: 'moderation', icon: 'hardware-chip-outline' },
] as const

type EntryName = (typeof ENTRIES)[number]['name']

/** Explains how the app protects children. */
export function SafetyScreen() {
  useHideTabBarOnFocus()
  const { t } = useTranslation()
  const palette = useDravikTheme()
  const { bottom } = useSafeAreaInsets()
  const [open, setOpen] = useState<EntryName | undefined>('policy')
  const cardStyle = { backgroundColor: surfaceColour(palette) }
  const isTight = useIsNarrow()
  return (
    <ScreenFrame
      name="SafetyScreen"
      title={t('legal.safety.title')}
      subtitle={t('legal.safety.subtitle')}
      background="cards"
    >
      <ScrollView contentContainerStyle={[styles.page, { paddingBottom: bottom + 24 }]}>
        <View style={[styles.card, styles.banner]}>
          <View style={styles.shield}>
            <Icon name="shield-checkmark" size={30} color="white" />
          </View>
          <View style={styles.mark}>
            <CommonTypography variant="small" fontFamily="Bold" textStyle={styles.white}>
              {t('legal.safety.zeroTolerance')}
            </CommonTypography>
          </View>
          <CommonTypography
            role="heading"
            variant="subHeading3"
            fontFamily="Bold"
            textStyle={styles.white}
          >
            {t('legal.safety.bannerTitle')}
          </CommonTypography>
          <CommonTypography variant="semiRegular" textStyle={[styles.white, styles.text]}>
            {t('legal.safety.bannerText')}
          </CommonTypography>
        </View>

        <View style={isTight ? styles.below : styles.beside}>
          {MEASURES.map(({ line, icon, colour }) => (
            <View
              key={line}
              style={[styles.card, cardStyle, isTight ? styles.entry : styles.measure]}
            >
              <RoundIcon icon={icon} colour={colour} />
              <CommonTypography variant="small" textStyle={isTight ? styles.title : styles.text}>
                {t(`legal.safety.${line}`)}
              </CommonTypography>
            </View>
          ))}
        </View>

        {ENTRIES.map(({ name, icon }) => (
          <Entry
            key={name}
            name={name}
            icon={icon}
            isOpen={name === open}
            onPress={() => setOpen(name === open ? undefined : name)}
          />
        ))}
      </ScrollView>
    </ScreenFrame>
  )
}

const RoundIcon = ({ icon, colour }: { icon: IconName; colour: string }) => (
  <View style={[styles.round, { backgroundColor: `${colour}1F` }]}>
    <Icon name={icon} size={22} color={colour} />
  </View>
)

interface EntryProps {
  name: EntryName
  icon: IconName
  isOpen: boolean
  onPress(): void
}

function Entry({ name, icon, isOpen, onPress }: EntryProps) {
  const { t } = useTranslation()
  const palette = useDravikTheme()
  const title = t(`legal.safety.${name}.title`)
  return (
    <Pressable
      role="button"
      aria-expanded={isOpen}
      onPress={onPress}
      style={({ pressed }) => [
        styles.card,
        { backgroundColor: surfaceColour(palette) },
        pressed && styles.pressed,
      ]}
    >
      <View style={styles.entry}>
        <RoundIcon icon={icon} colour={DANGER} />
        <CommonTypography fontFamily="Bold" style={styles.title}>
          {title}
        </CommonTypography>
        <Icon
          name={isOpen ? 'chevron-up' : 'chevron-down'}
          size={20}
          color={palette.secondaryContent}
        />
      </View>
      {isOpen && (
        <>
          <CommonTypography variant="semiRegular" textStyle={styles.content}>
            {t(`legal.safety.${name}.content`)}
          </CommonTypography>
          <CommonTypography variant="small" color="secondaryContent">
            {t('legal.safety.lastUpdated')}
          </CommonTypography>
        </>
      )}
    </Pressable>
  )
}

const styles = StyleSheet.create({
  page: { gap: 12, padding: 16 },
  card: { borderRadius: 16, padding: 16 },
  banner: { alignItems: 'center', gap: 10, paddingVertical: 24, backgroundColor: '#C62828' },
  shield: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 60,
    height: 60,
    borderRadius: 30,
    backgroundColor: '#FFFFFF33',
  },
  mark: {
    paddingHorizontal: 12,
    paddingVertical: 4,
    borderRadius: 14,
    borderWidth: 1,
    borderColor: '#FFFFFF99',
  },
  white: { color: 'white', textAlign: 'center' },
  text: { textAlign: 'center', lineHeight: 20 },
  beside: { flexDirection: 'row', gap: 8 },
  below: { gap: 8 },
  measure: { flex: 1, alignItems: 'center', gap: 10, paddingHorizontal: 8 },
  round: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 44,
    height: 44,
    borderRadius: 22,
  },
  entry: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  title: { flex: 1 },
  content: { lineHeight: 22, marginVertical: 12 },
  pressed: { opacity: 0.7 },
})
