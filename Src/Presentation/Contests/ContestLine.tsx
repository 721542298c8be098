import { StyleSheet, View } from 'react-native'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'

/** Says which contest the new post enters. */
export function ContestLine({ title }: { title?: string }) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  return (
    <View style={[styles.line, { backgroundColor: `${palette.primary}14` }]}>
      <Icon name="trophy" size={20} color={palette.primary} />
      <CommonTypography variant="semiRegular" fontFamily="Medium" style={styles.text}>
        {title ? t('createPost.contestEntry', { title }) : t('createPost.contestEntryTitle')}
      </CommonTypography>
    </View>
  )
}

const styles = StyleSheet.create({
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    marginHorizontal: 16,
    marginTop: 12,
    marginBottom: 8,
    padding: 12,
    borderRadius: 12,
  },
  text: { flex: 1 },
})
