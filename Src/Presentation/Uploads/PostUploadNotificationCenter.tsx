import { useEffect, useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { showToast } from '@/Platform/dialogs/toast'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useTabBarStyle } from '@/Presentation/Hooks/useHideTabBarOnFocus'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { translator, useTranslation } from '@/Presentation/Translations/translator'
import {
  isInProgress,
  onUploadStoreFailure,
  useUploadTasks,
} from '@/Services/Uploads/postUploadService'
import type { UploadTask } from '@/Services/Uploads/uploadTask.types'
import { bannerKey, isPersistent, pickBannerTask } from './bannerTask'
import { FailedActions } from './FailedActions'
import { requestLocalUploadNotificationPermission } from './uploadNotices'
import { openScreenForUpload } from './uploadPlace'
import { percentText, uploadMessage } from './uploadTexts'

const HIDE_AFTER_MS = 2500
/** Heights of the header and the tab bar of most screens. */
const HEADER_HEIGHT = 56
const TAB_BAR_HEIGHT = 64

/** A banner over all screens: brief for a running upload, lasting for a failed or waiting one. */
export function PostUploadNotificationCenter() {
  const { top, bottom } = useSafeAreaInsets()
  const tasks = useUploadTasks()
  const [hidden, setHidden] = useState<ReadonlySet<string>>(new Set())
  const hasNotifications = useHasNotifications(tasks.some(isInProgress))
  const { task, failedCount, isCollapsed } = pickBannerTask(tasks, hidden, hasNotifications)
  const isTabBarHidden = useTabBarStyle().display === 'none'
  const hide = () =>
    setHidden(
      new Set(
        tasks.filter((upload) => upload === task || upload.status === 'failed').map(bannerKey),
      ),
    )

  useEffect(
    () =>
      onUploadStoreFailure(() =>
        showToast({
          title: translator.getT()('uploads.notKept'),
          message: translator.getT()('uploads.notKeptHint'),
          preset: 'error',
        }),
      ),
    [],
  )
  useEffect(() => {
    if (!task || isPersistent(task)) return
    const timer = setTimeout(
      () => setHidden((ids) => new Set(ids).add(bannerKey(task))),
      HIDE_AFTER_MS,
    )
    return () => clearTimeout(timer)
  }, [task])

  if (!task || (isCollapsed && isTabBarHidden)) return null
  return (
    <View
      style={[
        styles.banner,
        isPersistent(task) ? { bottom: bottom + TAB_BAR_HEIGHT } : { top: top + HEADER_HEIGHT },
      ]}
    >
      {isCollapsed ? (
        <CollapsedBanner count={failedCount} onPress={() => setHidden(new Set())} />
      ) : (
        <Card
          task={task}
          hasNotifications={hasNotifications}
          onHide={hide}
          otherFailures={failedCount - 1}
        />
      )}
    </View>
  )
}

/** Whether the phone also shows notifications of uploads. `shouldAsk`: asks for the permission. */
function useHasNotifications(shouldAsk: boolean): boolean {
  const [isAllowed, setAllowed] = useState(true)
  useEffect(() => {
    if (shouldAsk) void requestLocalUploadNotificationPermission().then(setAllowed)
  }, [shouldAsk])
  return isAllowed
}

interface CardProps {
  task: UploadTask
  hasNotifications: boolean
  /** How many other uploads have failed. Only valid if `task` has failed, too. */
  otherFailures: number
  onHide(): void
}

function Card({ task, hasNotifications, otherFailures, onHide }: CardProps) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const { kind, status, caption, progress } = task
  const hasFailed = status === 'failed'
  const colour = hasFailed ? palette.error : palette.primary
  // `undefined`: the banner has the same texts as the phone's notification.
  const textKey = hasFailed || kind === 'post' ? undefined : (`uploads.banner.${kind}` as const)
  return (
    <Pressable
      testID="upload-banner"
      onPress={() => openScreenForUpload(kind)}
      style={[
        styles.card,
        {
          backgroundColor: palette.dark ? palette.base_300 : palette.base_100,
          borderColor: `${colour}55`,
        },
      ]}
    >
      <View style={styles.line}>
        <View style={[styles.icon, { backgroundColor: `${colour}18` }]}>
          <Icon name={hasFailed ? 'alert' : 'cloud-upload-outline'} size={20} color={colour} />
        </View>
        <View aria-live="polite" style={styles.texts}>
          <CommonTypography variant="semiRegular" fontFamily="Bold">
            {textKey ? t(`${textKey}.title`) : t(`uploads.titles.${kind}.${status}`)}
          </CommonTypography>
          <CommonTypography variant="small" color="secondaryContent">
            {textKey && hasNotifications && status === 'processing'
              ? t(`${textKey}.moved`)
              : uploadMessage(task, t, language)}
          </CommonTypography>
          {!!caption.trim() && (
            <CommonTypography variant="small" numberOfLines={1}>
              {caption.trim()}
            </CommonTypography>
          )}
          {hasFailed && otherFailures > 0 && (
            <CommonTypography variant="small" color="secondaryContent">
              {t('uploads.more', { count: formatDigits(otherFailures, language) })}
            </CommonTypography>
          )}
        </View>
        <RoundButton
          icon="close"
          size={32}
          color="secondaryContent"
          label={t('uploads.hide')}
          onPress={onHide}
        />
      </View>
      {progress !== undefined && <Progress task={task} />}
      {hasFailed && <FailedActions task={task} />}
    </Pressable>
  )
}

function Progress({ task }: { task: UploadTask }) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const width = `${Math.min(100, Math.max(4, task.progress ?? 0))}%` as const
  return (
    <View style={styles.progress}>
      <View style={[styles.track, { backgroundColor: palette.base_400 }]}>
        <View style={[styles.fill, { width, backgroundColor: palette.primary }]} />
      </View>
      <CommonTypography variant="small">{percentText(task, t, language)}</CommonTypography>
    </View>
  )
}

function CollapsedBanner({ count, onPress }: { count: number; onPress(): void }) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  return (
    <Pressable
      role="button"
      onPress={onPress}
      style={({ pressed }) => [
        styles.collapsed,
        { backgroundColor: palette.error },
        pressed && styles.pressed,
      ]}
    >
      <Icon name="alert-circle" size={18} color={palette.on_error} />
      <CommonTypography variant="small" fontFamily="Bold" color="on_error">
        {t('uploads.waiting', { count: formatDigits(count, language) })}
      </CommonTypography>
    </Pressable>
  )
}

const SHADOW = '0 4px 16px rgba(0, 0, 0, 0.22)'

const styles = StyleSheet.create({
  banner: { position: 'absolute', left: 12, right: 12, pointerEvents: 'box-none' },
  card: { gap: 10, padding: 12, borderWidth: 1, borderRadius: 16, boxShadow: SHADOW },
  line: { flexDirection: 'row', gap: 10 },
  icon: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 36,
    height: 36,
    borderRadius: 18,
  },
  texts: { flex: 1, gap: 2 },
  progress: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  track: { flex: 1, height: 5, borderRadius: 3, overflow: 'hidden' },
  fill: { height: 5, borderRadius: 3 },
  collapsed: {
    flexDirection: 'row',
    alignSelf: 'flex-end',
    alignItems: 'center',
    gap: 6,
    minHeight: 40,
    paddingHorizontal: 14,
    borderRadius: 20,
    boxShadow: SHADOW,
  },
  pressed: { opacity: 0.8 },
})
