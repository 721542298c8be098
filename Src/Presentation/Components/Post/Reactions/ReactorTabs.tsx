import { Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { Picture } from '@/Platform/photos/Picture'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { ReactionType } from '@/Services/Posts/records'
import { reactionKind, trayOrder } from '../Engagement/reactionKinds'

/** "ALL", or the people with one kind of reaction. */
export type ReactorTab = 'ALL' | ReactionType

interface ReactorTabsProps {
  /** In the order in which their tabs stand; as in the tray of posts when absent. */
  kinds?: readonly ReactionType[]
  selected: ReactorTab
  onSelect(tab: ReactorTab): void
  /** Written behind the name of the tab; nothing for an empty text. */
  countOf(tab: ReactorTab): string
}

/** All reactions and each kind by itself. */
export function ReactorTabs({ kinds = trayOrder, selected, onSelect, countOf }: ReactorTabsProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  return (
    <View style={[styles.bar, { borderColor: palette.base_300 }]}>
      <ScrollView
        horizontal
        role="tablist"
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={styles.tabs}
      >
        {(['ALL', ...kinds] as const).map((tab) => {
          const isSelected = tab === selected
          const name = t(tab === 'ALL' ? 'reactions.all' : `reactions.${tab}`)
          const count = countOf(tab)
          return (
            <Pressable
              key={tab}
              role="tab"
              aria-selected={isSelected}
              onPress={() => onSelect(tab)}
              style={[styles.tab, { borderColor: isSelected ? palette.primary : 'transparent' }]}
            >
              {tab !== 'ALL' && (
                <Picture source={reactionKind(tab).still} fit="contain" style={styles.icon} />
              )}
              <CommonTypography
                variant="semiRegular"
                fontFamily="Medium"
                color={isSelected ? 'primary' : 'secondaryContent'}
              >
                {count ? `${name} ${count}` : name}
              </CommonTypography>
            </Pressable>
          )
        })}
      </ScrollView>
    </View>
  )
}

const styles = StyleSheet.create({
  bar: { borderBottomWidth: 1 },
  tabs: { paddingHorizontal: 8 },
  tab: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: 46,
    paddingHorizontal: 10,
    borderBottomWidth: 2,
  },
  icon: { width: 18, height: 18 },
})
