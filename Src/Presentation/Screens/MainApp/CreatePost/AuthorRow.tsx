import { StyleSheet, View } from 'react-native'
import { AudienceChips } from '@/Presentation/Components/Choices/AudienceChips'
import { FeedAvatar } from '@/Presentation/Components/Pictures/FeedAvatar'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import type { FeedUserDetails } from '@/Services/Posts/reading/records'
import { audiencesFor, type Visibility } from '@/Services/Posts/sending/newPost'

interface AuthorRowProps {
  author: FeedUserDetails
  visibility: Visibility
  /** It takes part in a contest. */
  isEntry: boolean
  onChoose(visibility: Visibility): void
}

/** Who posts, and who will see it. */
export function AuthorRow({ author, visibility, isEntry, onChoose }: AuthorRowProps) {
  const palette = useDravikTheme()
  return (
    <View style={styles.row}>
      <FeedAvatar
        image={author.image}
        name={author.name}
        size={48}
        backgroundColor={`${palette.primary}20`}
        textColor={palette.primary}
      />
      <View style={styles.texts}>
        <CommonTypography fontFamily="Bold" numberOfLines={2}>
          {author.name}
        </CommonTypography>
        <AudienceChips
          // One that was hidden earlier stays so until its author says otherwise.
          choices={author.is_page ? ['PUBLIC'] : audiencesFor(isEntry && visibility !== 'PRIVATE')}
          chosen={visibility}
          onChoose={onChoose}
        />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 12, paddingHorizontal: 16, paddingVertical: 8 },
  texts: { flex: 1, gap: 6 },
})
