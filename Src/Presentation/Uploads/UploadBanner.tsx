import { useEffect, useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { askToConfirm } from '@/Platform/dialogs/alert'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { Icon } from '@/Presentation/Components/Icon'
import { RoundButton } from '@/Presentation/Components/RoundButton'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { inDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { UploadTask } from '@/Services/Uploads/uploadTask.types'
import { dismissUpload, retryUpload, useUploadTasks } from '@/Services/Uploads/uploadTasks'
import { bannerTask } from './bannerTask'
import { openUploadPlace } from './uploadPlace'
import { percentText, uploadMessage } from './uploadTexts'
import { canWriteOn, writeOn } from './writeOn'

const SHOWN_MS = 2500
const NONE: ReadonlySet<string> = new Set()

/** A card over every screen: short news of an upload, and what failed until it is dealt with. */
export function UploadBanner() {
  const palette = useDravikTheme()
  const { top } = useSafeAreaInsets()
  const { t, language } = useTranslation()
  const tasks = useUploadTasks()
  const [hidden, setHidden] = useState(NONE)
  const { task, failed } = bannerTask(tasks, hidden)
  const hasFailed = task?.status === 'failed'

  useEffect(() => {
    if (!task || task.status === 'failed') return
    const timer = setTimeout(() => setHidden((ids) => new Set(ids).add(task.id)), SHOWN_MS)
    return () => clearTimeout(timer)
  }, [task])

  if (!task) return null
  const colour = hasFailed ? palette.error : palette.primary
  return (
    <View style={[styles.place, { top: top + 56 }]}>
      <Pressable
        testID="upload-banner"
        onPress={() => openUploadPlace(task.kind)}
        style={[
          styles.card,
          { backgroundColor: palette.base_100, borderColor: `${colour}55` },
          palette.dark && { backgroundColor: palette.base_300 },
        ]}
      >
        <View style={[styles.icon, { backgroundColor: `${colour}18` }]}>
          <Icon name={hasFailed ? 'alert' : 'cloud-upload-outline'} size={20} color={colour} />
        </View>
        <View style={styles.texts} aria-live="polite">
          <CommonTypography variant="semiRegular" fontFamily="Bold">
            {t(`uploads.titles.${task.kind}.${task.status}`)}
          </CommonTypography>
          <CommonTypography variant="small" color="secondaryContent">
            {uploadMessage(task.message, t, language)}
          </CommonTypography>
          {!!task.caption.trim() && (
            <CommonTypography variant="small" numberOfLines={1}>
              {task.caption.trim()}
            </CommonTypography>
          )}
          {task.progress !== undefined && <Progress task={task} />}
          {failed > 1 && (
            <CommonTypography variant="small" color="secondaryContent">
              {t('uploads.more', { count: inDigits(failed - 1, language) })}
            </CommonTypography>
          )}
          {hasFailed && <FailedActions task={task} />}
        </View>
        <RoundButton
          icon="close"
          size={32}
          color="secondaryContent"
          label={t('uploads.hide')}
          onPress={() => setHidden(new Set(hidden).add(task.id))}
        />
      </Pressable>
    </View>
  )
}

function Progress({ task }: { task: UploadTask }) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const width = `${Math.min(100, Math.max(4, task.progress ?? 0))}%` as const
  return (
    <View style={styles.progress}>
      <View style={[styles.track, { backgroundColor: palette.base_300 }]}>
        <View style={[styles.fill, { width, backgroundColor: palette.primary }]} />
      </View>
      <CommonTypography variant="small">{percentText(task, t, language)}</CommonTypography>
    </View>
  )
}

function FailedActions({ task }: { task: UploadTask }) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const discard = async () => {
    const [title, message] = [t('uploads.discardTitle'), t('uploads.discardMessage')]
    if (await askToConfirm(title, message, t('uploads.discard'), true)) dismissUpload(task.id)
  }
  const button = (label: string, onPress: () => void, isMain = false) => (
    <Pressable
      role="button"
      aria-label={label}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        { backgroundColor: isMain ? palette.primary : `${palette.primary}18` },
        pressed && styles.pressed,
      ]}
    >
      <CommonTypography
        variant="semiRegular"
        fontFamily="Medium"
        color={isMain ? 'on_primary' : 'primary'}
      >
        {label}
      </CommonTypography>
    </Pressable>
  )
  return (
    <View style={styles.buttons}>
      {button(t('uploads.retry'), () => void retryUpload(task.id), true)}
      {canWriteOn(task) && button(t('uploads.edit'), () => void writeOn(task))}
      {button(t('uploads.dismiss'), discard)}
    </View>
  )
}

const styles = StyleSheet.create({
  place: { position: 'absolute', left: 12, right: 12, pointerEvents: 'box-none' },
  card: {
    flexDirection: 'row',
    gap: 10,
    padding: 12,
    paddingRight: 6,
    borderWidth: 1,
    borderRadius: 16,
    boxShadow: '0 4px 16px rgba(0, 0, 0, 0.18)',
  },
  icon: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 36,
    height: 36,
    borderRadius: 18,
  },
  texts: { flex: 1, gap: 2 },
  progress: { flexDirection: 'row', alignItems: 'center', gap: 8, marginTop: 4 },
  track: { flex: 1, height: 5, borderRadius: 3, overflow: 'hidden' },
  fill: { height: 5, borderRadius: 3 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginTop: 8 },
  button: {
    justifyContent: 'center',
    minHeight: 40,
    paddingHorizontal: 18,
    borderRadius: 20,
  },
  pressed: { opacity: 0.7 },
})
