import { Pressable, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import type { PackagedPicture } from '@/Platform/photos/Picture'
import { Picture } from '@/Platform/photos/Picture'
import { IC_CAMERA, IC_FLICK, IC_POST_IMAGE } from '@/Presentation/Assets/images'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { StoryColour } from '@/Services/Stories/storyColours'

export type StoryTab = 'background' | 'gallery' | 'camera' | 'flick'

const ICONS: Record<Exclude<StoryTab, 'background'>, PackagedPicture> = {
  gallery: IC_POST_IMAGE,
  camera: IC_CAMERA,
  flick: IC_FLICK,
}
const TABS: readonly StoryTab[] = ['background', 'gallery', 'camera', 'flick']

interface StoryTabsProps {
  chosen: StoryTab
  colour: StoryColour
  onChoose(tab: StoryTab): void
}

/** Selects what a story is made of: a text, the gallery, the camera or a Flick. */
export function StoryTabs({ chosen, colour, onChoose }: StoryTabsProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const { bottom } = useSafeAreaInsets()
  const isText = chosen === 'background'
  return (
    <View
      role="tablist"
      style={[styles.bar, { paddingBottom: bottom, backgroundColor: surfaceColour(palette) }]}
    >
      {TABS.map((tab) => {
        const isChosen = tab === chosen
        return (
          <Pressable
            key={tab}
            role="tab"
            aria-selected={isChosen}
            onPress={() => onChoose(tab)}
            style={({ pressed }) => [styles.tab, pressed && styles.pressed]}
          >
            {tab === 'background' ? (
              <View
                aria-hidden
                style={[
                  styles.letters,
                  { backgroundColor: isText ? colour.background : palette.base_300 },
                ]}
              >
                <CommonTypography
                  fontFamily="Bold"
                  textStyle={{ color: isText ? colour.text : palette.primaryContent }}
                >
                  {t('stories.letters')}
                </CommonTypography>
              </View>
            ) : (
              <Picture source={ICONS[tab]} fit="contain" style={styles.icon} />
            )}
            <CommonTypography
              variant="small"
              fontFamily="Medium"
              color={isChosen ? 'primaryText' : 'secondaryContent'}
            >
              {t(`stories.${tab}`)}
            </CommonTypography>
            <View
              style={[styles.line, { backgroundColor: isChosen ? palette.primary : 'transparent' }]}
            />
          </Pressable>
        )
      })}
    </View>
  )
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row' },
  tab: { flex: 1, alignItems: 'center', gap: 4, paddingTop: 10 },
  letters: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 36,
    height: 36,
    borderRadius: 10,
  },
  icon: { width: 36, height: 36 },
  line: { width: '60%', height: 2, marginTop: 4 },
  pressed: { opacity: 0.6 },
})
