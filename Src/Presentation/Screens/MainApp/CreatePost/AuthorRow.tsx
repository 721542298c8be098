import { Pressable, StyleSheet, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { Icon, type IconName } from '@/Presentation/Components/Icon'
import { FeedAvatar } from '@/Presentation/Components/Post/Card/FeedAvatar'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { Visibility } from '@/Services/Posts/newPost'
import type { FeedUserDetails } from '@/Services/Posts/records'

const CHOICES = [
  { value: 'PUBLIC', icon: 'earth', name: 'public' },
  { value: 'FRIENDS', icon: 'people', name: 'friends' },
  { value: 'PRIVATE', icon: 'lock-closed', name: 'onlyMe' },
] as const satisfies { value: Visibility; icon: IconName; name: string }[]

interface AuthorRowProps {
  author: FeedUserDetails
  visibility: Visibility
  onChoose(visibility: Visibility): void
}

/** Who posts, and who will see it. */
export function AuthorRow({ author, visibility, onChoose }: AuthorRowProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const choices = author.is_page ? CHOICES.slice(0, 1) : CHOICES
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
        <View role="radiogroup" style={styles.choices}>
          {choices.map(({ value, icon, name }) => {
            const isChosen = value === visibility
            const colour = isChosen ? palette.primary : palette.secondaryContent
            return (
              <Pressable
                key={value}
                role="radio"
                aria-checked={isChosen}
                hitSlop={{ top: 6, bottom: 6 }}
                onPress={() => onChoose(value)}
                style={[
                  styles.choice,
                  { borderColor: isChosen ? palette.primary : palette.base_400 },
                  isChosen && { backgroundColor: `${palette.primary}14` },
                ]}
              >
                <Icon name={icon} size={14} color={colour} />
                <CommonTypography variant="small" fontFamily="Medium" textStyle={{ color: colour }}>
                  {t(`createPost.visibility.${name}`)}
                </CommonTypography>
              </Pressable>
            )
          })}
        </View>
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 12, paddingHorizontal: 16, paddingVertical: 8 },
  texts: { flex: 1, gap: 6 },
  choices: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  choice: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    minHeight: 32,
    paddingHorizontal: 10,
    borderWidth: 1,
    borderRadius: 16,
  },
})
