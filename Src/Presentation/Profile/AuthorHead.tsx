import { type PropsWithChildren, useEffect } from 'react'
import { StyleSheet, View } from 'react-native'
import { FeedAvatar } from '@/Presentation/Components/Pictures/FeedAvatar'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import type { FeedUserDetails } from '@/Services/Posts/reading/records'
import { renewOwnRecord } from '@/Services/Users/renewOwnRecord'

/** In whose name something goes out; below the name, what they choose for it. */
export function AuthorHead({
  author: { name, image },
  children,
}: PropsWithChildren<{ author: Pick<FeedUserDetails, 'name' | 'image'> }>) {
  const palette = useDravikTheme()
  // A profile that was made private on another phone is for friends here, too.
  useEffect(() => void renewOwnRecord(), [])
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
