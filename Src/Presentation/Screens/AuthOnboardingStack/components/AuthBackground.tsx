import { useIsFocused } from '@react-navigation/native'
import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { StatusBar } from '@/Platform/look/StatusBar'
import { Picture } from '@/Platform/photos/Picture'
import { FormScroll } from '@/Platform/touch/keyboard'
import { AuthBg } from '@/Presentation/Assets/images'
import { useDravikTheme } from '@/Presentation/Theme/theme'

/** Space to keep between the focused field and the keyboard: the form's button fits into it. */
const BUTTON_SPACE = 72

interface AuthBackgroundProps {
  testID?: string
  /** Space above the content, below the status bar. */
  spaceAbove?: number
  children: ReactNode
}

/** The background of the screens for signing in, with a form that stays above the keyboard. */
export function AuthBackground({ testID, spaceAbove = 0, children }: AuthBackgroundProps) {
  const { dark, base_100 } = useDravikTheme()
  const { top, bottom } = useSafeAreaInsets()
  return (
    <View testID={testID} style={[styles.screen, { backgroundColor: base_100 }]}>
      {useIsFocused() && <StatusBar icons={dark ? 'light' : 'dark'} />}
      <Picture source={AuthBg} fit="cover" style={[styles.picture, dark && styles.faint]} />
      <FormScroll
        spaceAboveKeyboard={BUTTON_SPACE}
        contentContainerStyle={[
          styles.content,
          { paddingTop: top + spaceAbove, paddingBottom: bottom + 24 },
        ]}
        showsVerticalScrollIndicator={false}
      >
        {children}
      </FormScroll>
    </View>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  picture: StyleSheet.absoluteFill,
  faint: { opacity: 0.35 },
  content: {
    flexGrow: 1,
    width: '100%',
    maxWidth: 480,
    alignSelf: 'center',
    paddingHorizontal: 24,
  },
})
