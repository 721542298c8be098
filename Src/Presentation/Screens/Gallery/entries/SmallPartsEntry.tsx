import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { AnimatedToggleButton } from '@/Presentation/Components/Buttons/AnimatedToggleButton'
import { ScreenErrorBoundary } from '@/Presentation/Components/Frame/ScreenErrorBoundary'
import { VerifiedBadge } from '@/Presentation/Components/Pictures/VerifiedBadge'
import { PersonRow } from '@/Presentation/Components/Rows/PersonRow'
import { SheetRow, SheetTitle } from '@/Presentation/Components/Rows/SheetRow'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { changeLanguage, useTranslation } from '@/Presentation/Translations/translator'
import { Example } from './Example'

const noop = () => {}

export function SmallPartsEntry() {
  const palette = useDravikTheme()
  const { language } = useTranslation()
  return (
    <>
      <Example name="AnimatedToggleButton">
        <AnimatedToggleButton
          active={language === 'en'}
          activeColor={palette.surface4}
          inActiveColor={palette.surface4}
          toggleHandler={() => changeLanguage(language === 'en' ? 'bn' : 'en')}
        />
      </Example>
      <Example name="VerifiedBadge">
        <View style={styles.row}>
          <CommonTypography fontFamily="Bold">Nabila Karim</CommonTypography>
          <VerifiedBadge />
        </View>
        <View style={styles.row}>
          <CommonTypography fontFamily="Bold">নাবিলা করিম</CommonTypography>
          <VerifiedBadge size={14} />
        </View>
      </Example>
      <Example name="PersonRow">
        <PersonRow name="Nabila Karim" isVerified line="@nabila.k" onPress={noop} />
        <PersonRow name="নাবিলা করিম" line="৩ জন মিউচুয়াল ফ্রেন্ড" isNew />
      </Example>
      <Example name="SheetRow, below its SheetTitle">
        <SheetTitle title="Post" onBack={noop} />
        <SheetRow
          icon="share-outline"
          label="Share"
          hint="With your friends"
          hasArrow
          onPress={noop}
        />
        <SheetRow icon="trash-outline" label="Delete" isDangerous onPress={noop} />
        <SheetRow icon="create-outline" label="Edit" disabled onPress={noop} />
      </Example>
      <Example name="ScreenErrorBoundary: a press on the text fails">
        <View style={[styles.box, styles.row]}>
          <ScreenErrorBoundary>
            <Fragile />
          </ScreenErrorBoundary>
          <ScreenErrorBoundary onBlack>
            <Fragile />
          </ScreenErrorBoundary>
        </View>
      </Example>
    </>
  )
}

function Fragile() {
  const [broken, setBroken] = useState(false)
  if (broken) throw new Error('Broken on purpose')
  return (
    <CommonTypography style={styles.fragile} onPress={() => setBroken(true)}>
      Break me
    </CommonTypography>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  box: { height: 180 },
  fragile: { flex: 1 },
})
