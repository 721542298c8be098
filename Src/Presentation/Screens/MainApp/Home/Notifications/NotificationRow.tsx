import type { ReactNode } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { resolveImageUrl } from '@/Core/Network'
import { Picture } from '@/Platform/photos/Picture'
import { IC_APP_ICON } from '@/Presentation/Assets/images'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { FeedAvatar } from '@/Presentation/Components/Pictures/FeedAvatar'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useNow } from '@/Presentation/Hooks/useNow'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { timeAgo } from '@/Presentation/Translations/ages'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { NotificationRecord } from '@/Services/Notifications/notification'
import { getNotificationLook } from './notificationLook'

interface NotificationRowProps {
  notification: NotificationRecord
  /** Replaces the default text for this kind of notification. */
  message?: string
  onPress(): void
  onMenu(): void
  /** Below the text: an answer, or the buttons for one. */
  children?: ReactNode
}

const PICTURE_SIZE = 48

export function NotificationRow(props: NotificationRowProps) {
  const { notification, onPress, onMenu, children } = props
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const look = getNotificationLook(notification, t)
  const { icon, colour, showsAppIcon, displayName } = look
  const message = props.message ?? look.message
  const { isRead, createdAt, actorImage } = notification
  const age = timeAgo(createdAt, t, language, useNow())
  const unreadLabel = isRead ? [] : [t('notificationScreen.unread')]
  const label = [`${displayName} ${message}`, age, ...unreadLabel].filter(Boolean).join(', ')
  const unreadBackground = palette.dark ? '#1E293B' : '#EFF6FF'
  return (
    <View
      testID={`notification-${notification.id}`}
      style={[styles.row, { backgroundColor: isRead ? surfaceColour(palette) : unreadBackground }]}
    >
      <Pressable
        role="button"
        accessibilityLabel={label}
        onPress={onPress}
        style={({ pressed }) => [styles.press, pressed && styles.pressed]}
      >
        <View style={styles.picture}>
          {showsAppIcon ? (
            <Picture source={IC_APP_ICON} style={styles.mark} />
          ) : (
            <FeedAvatar
              image={resolveImageUrl(actorImage)}
              name={displayName}
              size={PICTURE_SIZE}
              backgroundColor={`${palette.primary}26`}
              textColor={palette.primary}
            />
          )}
          <View style={[styles.badge, { backgroundColor: colour }]}>
            <Icon name={icon} size={12} color="#FFFFFF" />
          </View>
        </View>
        <View style={styles.texts}>
          <CommonTypography variant="semiRegular" numberOfLines={3} textStyle={styles.message}>
            <CommonTypography variant="semiRegular" fontFamily="Bold">
              {displayName}
            </CommonTypography>{' '}
            {message}
          </CommonTypography>
          {!!age && (
            <CommonTypography variant="small" color="secondaryContent">
              {age}
            </CommonTypography>
          )}
        </View>
      </Pressable>
      {!isRead && <View style={[styles.dot, { backgroundColor: palette.primary }]} />}
      <RoundButton
        icon="ellipsis-vertical"
        label={t('notificationScreen.more')}
        size={32}
        color="secondaryContent"
        onPress={onMenu}
        style={styles.menu}
      />
      {children}
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', paddingRight: 6 },
  press: {
    flex: 1,
    flexBasis: '70%',
    flexDirection: 'row',
    gap: 14,
    paddingLeft: 16,
    paddingRight: 8,
    paddingVertical: 12,
  },
  pressed: { opacity: 0.6 },
  picture: { width: PICTURE_SIZE, height: PICTURE_SIZE },
  mark: { width: PICTURE_SIZE, height: PICTURE_SIZE, borderRadius: PICTURE_SIZE / 2 },
  badge: {
    position: 'absolute',
    right: -4,
    bottom: -2,
    width: 22,
    height: 22,
    borderRadius: 11,
    alignItems: 'center',
    justifyContent: 'center',
  },
  texts: { flex: 1, gap: 2, justifyContent: 'center' },
  message: { lineHeight: 20 },
  dot: { width: 9, height: 9, borderRadius: 5, marginRight: 2 },
  menu: { marginLeft: 2 },
})
