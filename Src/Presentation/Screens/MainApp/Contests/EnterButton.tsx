import { Pressable, StyleSheet } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { useNow } from '@/Presentation/Hooks/useNow'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { Contest } from '@/Services/Contests/contest'
import { hasEnded } from '@/Services/Contests/contestRules'
import { openContestComposer } from './openContestComposer'

/** Opens the composer for an entry. Hidden if the viewer cannot enter the contest. */
export function EnterButton({ contest, mayEnter }: { contest: Contest; mayEnter: boolean }) {
  const palette = useDravikTheme()
  const { bottom } = useSafeAreaInsets()
  const { t } = useTranslation()
  const isOver = hasEnded(contest.endDate, useNow())
  if (!mayEnter || isOver || contest.status !== 'APPROVED') return null
  return (
    <Pressable
      role="button"
      aria-label={t('contest.enter')}
      onPress={() => openContestComposer(contest)}
      style={({ pressed }) => [
        styles.button,
        { bottom: bottom + 20, backgroundColor: palette.primary },
        pressed && styles.pressed,
      ]}
    >
      <Icon name="camera" size={30} color={palette.on_primary} />
    </Pressable>
  )
}

const styles = StyleSheet.create({
  button: {
    position: 'absolute',
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    width: 64,
    height: 64,
    borderWidth: 3,
    borderColor: 'white',
    borderRadius: 32,
    boxShadow: '0 4px 12px #00000040',
  },
  pressed: { opacity: 0.8 },
})
