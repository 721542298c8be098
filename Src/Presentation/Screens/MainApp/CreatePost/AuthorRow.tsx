import { StyleSheet, View } from 'react-native'
import { AudienceChips } from '@/Presentation/Components/Choices/AudienceChips'
import { AuthorHead } from '@/Presentation/Profile/AuthorHead'
import type { FeedUserDetails } from '@/Services/Posts/reading/records'
import { type Visibility, visibilityChoices } from '@/Services/Posts/sending/newPost'

interface AuthorRowProps {
  author: FeedUserDetails
  visibility: Visibility
  /** Whether the post is a contest entry. */
  isContestEntry: boolean
  onChoose(visibility: Visibility): void
}

/** Who posts, and who will see it. */
export function AuthorRow({ author, visibility, isContestEntry, onChoose }: AuthorRowProps) {
  return (
    <View style={styles.row}>
      <AuthorHead author={author}>
        <AudienceChips
          // Contest entries cannot be made private. One that already is private can stay so.
          choices={
            author.is_page
              ? ['PUBLIC']
              : visibilityChoices(isContestEntry && visibility !== 'PRIVATE')
          }
          chosen={visibility}
          onChoose={onChoose}
        />
      </AuthorHead>
    </View>
  )
}

const styles = StyleSheet.create({ row: { paddingHorizontal: 16, paddingVertical: 8 } })
