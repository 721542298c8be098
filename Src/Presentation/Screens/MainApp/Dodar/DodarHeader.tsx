import { Pressable, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { VideoTab } from '@/Services/Dodar/videoPages'

const TABS: VideoTab[] = ['following', 'trending']
/** Without the safe area above the tabs. */
export const TABS_HEIGHT = 48

interface DodarHeaderProps {
  activeTab: VideoTab
  onSelectTab(tab: VideoTab): void
}

/** The back button and the tabs, on top of the videos. */
export function DodarHeader({ activeTab, onSelectTab }: DodarHeaderProps) {
  const { t } = useTranslation()
  const { top } = useSafeAreaInsets()
  const navigation = useAppNavigation()
  return (
    <View style={[styles.header, { paddingTop: top }]}>
      <RoundButton icon="chevron-back" label={t('dialogs.back')} onPress={navigation.goBack} />
      <View role="tablist" style={styles.tabs}>
        {TABS.map((tab) => (
          <Pressable
            key={tab}
            role="tab"
            aria-selected={tab === activeTab}
            onPress={() => onSelectTab(tab)}
            style={styles.tab}
          >
            <CommonTypography
              variant="regular"
              fontFamily="Bold"
              textStyle={[styles.text, tab !== activeTab && styles.quiet]}
            >
              {t(`dodar.${tab}`)}
            </CommonTypography>
            {tab === activeTab && <View style={styles.line} />}
          </Pressable>
        ))}
      </View>
      <View style={styles.counterweight} />
    </View>
  )
}

const styles = StyleSheet.create({
  header: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 4,
    pointerEvents: 'box-none',
  },
  tabs: { flex: 1, flexDirection: 'row', justifyContent: 'center', pointerEvents: 'box-none' },
  tab: {
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: TABS_HEIGHT,
    paddingHorizontal: 12,
  },
  text: {
    color: 'white',
    textShadowColor: 'rgba(0,0,0,0.6)',
    textShadowRadius: 4,
    textShadowOffset: { width: 0, height: 1 },
  },
  quiet: { opacity: 0.72 },
  line: {
    position: 'absolute',
    bottom: 8,
    width: 24,
    height: 3,
    borderRadius: 2,
    backgroundColor: 'white',
  },
  counterweight: { width: 44 },
})
