import { StyleSheet, View } from 'react-native'
import { AudienceChips } from '@/Presentation/Components/Choices/AudienceChips'
import { FeedAvatar } from '@/Presentation/Components/Pictures/FeedAvatar'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import type { Visibility } from '@/Services/Posts/newPost'
import type { FeedUserDetails } from '@/Services/Posts/records'

const CHOICES: readonly Visibility[] = ['PUBLIC', 'FRIENDS', 'PRIVATE']

interface AuthorRowProps {
  author: FeedUserDetails
  visibility: Visibility
  onChoose(visibility: Visibility): void
}

/** Who posts, and who will see it. */
export function AuthorRow({ author, visibility, onChoose }: AuthorRowProps) {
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
          choices={author.is_page ? CHOICES.slice(0, 1) : CHOICES}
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
