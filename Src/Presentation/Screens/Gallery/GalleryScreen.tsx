import { useState } from 'react'
import { Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { SafeAreaView } from 'react-native-safe-area-context'
import { changeTheme } from '@/Core/Store/settingsSlice'
import { useAppDispatch } from '@/Core/Store/store'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { changeLanguage, useTranslation } from '@/Presentation/Translations/translator'
import { galleryEntries } from './registry'

/** For development: shows the shared components in their states. */
export function GalleryScreen() {
  const palette = useDravikTheme()
  const dispatch = useAppDispatch()
  const { language } = useTranslation()
  const [selectedTitle, setSelectedTitle] = useState('All')
  const visibleEntries = galleryEntries.filter(
    ({ title }) => selectedTitle === 'All' || title === selectedTitle,
  )

  return (
    <SafeAreaView style={[styles.screen, { backgroundColor: palette.base_100 }]}>
      <View style={[styles.bar, { borderColor: palette.base_300 }]}>
        <Chip
          label={palette.dark ? 'Dark' : 'Light'}
          chosen
          onPress={() => dispatch(changeTheme(palette.dark ? 'light' : 'dark'))}
        />
        <Chip
          label={language === 'bn' ? 'বাংলা' : 'English'}
          chosen
          onPress={() => changeLanguage(language === 'bn' ? 'en' : 'bn')}
        />
        <ScrollView
          horizontal
          showsHorizontalScrollIndicator={false}
          contentContainerStyle={styles.chips}
        >
          {['All', ...galleryEntries.map(({ title }) => title)].map((title) => (
            <Chip
              key={title}
              label={title}
              chosen={title === selectedTitle}
              onPress={() => setSelectedTitle(title)}
            />
          ))}
        </ScrollView>
      </View>
      <ScrollView contentContainerStyle={styles.content}>
        {visibleEntries.map(({ title, Entry }) => (
          <View key={title} style={styles.entry}>
            <CommonTypography variant="subHeading3" fontFamily="Bold" role="heading">
              {title}
            </CommonTypography>
            <Entry />
          </View>
        ))}
      </ScrollView>
    </SafeAreaView>
  )
}

function Chip({ label, chosen, onPress }: { label: string; chosen: boolean; onPress(): void }) {
  const palette = useDravikTheme()
  return (
    <Pressable
      role="button"
      onPress={onPress}
      style={[styles.chip, { backgroundColor: chosen ? palette.primary : palette.base_300 }]}
    >
      <CommonTypography
        variant="semiRegular"
        fontFamily="Medium"
        style={chosen && { color: palette.on_primary }}
      >
        {label}
      </CommonTypography>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  bar: { flexDirection: 'row', gap: 8, padding: 12, borderBottomWidth: 1 },
  chips: { gap: 8 },
  chip: { justifyContent: 'center', height: 36, paddingHorizontal: 14, borderRadius: 18 },
  content: { gap: 32, padding: 16, paddingBottom: 48 },
  entry: { gap: 16 },
})
