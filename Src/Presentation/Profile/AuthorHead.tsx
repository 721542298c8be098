import { type PropsWithChildren, useEffect } from 'react'
import { StyleSheet, View } from 'react-native'
import { FeedAvatar } from '@/Presentation/Components/Pictures/FeedAvatar'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import type { FeedUserDetails } from '@/Services/Posts/reading/records'
import { refreshCurrentUser } from '@/Services/Users/refreshCurrentUser'

/** Shows who a new post is published as. `children`: options below the name, like the audience. */
export function AuthorHead({
  author: { name, image },
  children,
}: PropsWithChildren<{ author: Pick<FeedUserDetails, 'name' | 'image'> }>) {
  const palette = useDravikTheme()
  // Reload the user: a profile made private on another phone changes the audience of new posts.
  useEffect(() => void refreshCurrentUser(), [])
  return (
    <View style={styles.row}>
      <FeedAvatar
        image={image}
        name={name}
        size={children ? 48 : 36}
        backgroundColor={`${palette.primary}20`}
        textColor={palette.primary}
      />
      <View style={styles.texts}>
        <CommonTypography fontFamily="Bold" numberOfLines={children ? 2 : 1}>
          {name}
        </CommonTypography>
        {children}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, gap: 6 },
})
