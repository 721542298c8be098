import { StyleSheet, View } from 'react-native'
import { AudienceChips } from '@/Presentation/Components/Choices/AudienceChips'
import { AuthorHead } from '@/Presentation/Profile/AuthorHead'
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
  return (
    <View style={styles.row}>
      <AuthorHead author={author}>
        <AudienceChips
          // One that was hidden earlier stays so until its author says otherwise.
          choices={author.is_page ? ['PUBLIC'] : audiencesFor(isEntry && visibility !== 'PRIVATE')}
          chosen={visibility}
          onChoose={onChoose}
        />
      </AuthorHead>
    </View>
  )
}

const styles = StyleSheet.create({ row: { paddingHorizontal: 16, paddingVertical: 8 } })
