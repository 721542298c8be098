import { StyleSheet, View } from 'react-native'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { Visibility } from '@/Services/Posts/sending/newPost'

interface ContestLineProps {
  title?: string
  visibility: Visibility
}

/** Shows which contest a post enters, and who will be able to vote for it. */
export function ContestLine({ title, visibility }: ContestLineProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const { isPage, isPrivate } = useActor()
  // Public posts of a private account are visible to its friends and followers only.
  const voters = visibility === 'PUBLIC' && isPrivate && !isPage ? 'FOLLOWERS' : visibility
  return (
    <View style={[styles.line, { backgroundColor: `${palette.primary}14` }]}>
      <Icon name="trophy" size={20} color={palette.primary} />
      <View style={styles.texts}>
        <CommonTypography variant="semiRegular" fontFamily="Medium">
          {title ? t('createPost.contestEntry', { title }) : t('createPost.contestEntryTitle')}
        </CommonTypography>
        <CommonTypography variant="small" color="secondaryContent">
          {t(`createPost.contestVotes.${voters}`)}
        </CommonTypography>
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    padding: 12,
    borderRadius: 12,
  },
  texts: { flex: 1, gap: 2 },
})
