import { useIsFocused } from '@react-navigation/native'
import { useEffect, useEffectEvent, useState } from 'react'
import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { Camera, type CameraInfo } from '@/Platform/camera/Camera'
import { showAlert } from '@/Platform/dialogs/alert'
import { StatusBar } from '@/Platform/look/StatusBar'
import { openAppSettings } from '@/Platform/otherApps/links'
import type { PlatformError } from '@/Platform/phone/error'
import { Picture } from '@/Platform/photos/Picture'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { SpokenText } from '@/Presentation/Components/Texts/SpokenText'
import { requestAccess, useCameras } from '@/Presentation/Hooks/useCameras'
import { useHideTabBarOnFocus } from '@/Presentation/Hooks/useHideTabBarOnFocus'
import { useIsForeground } from '@/Presentation/Hooks/useIsForeground'
import { PermissionGate } from '@/Presentation/Profile/PermissionGate'
import { useTranslation } from '@/Presentation/Translations/translator'
import { deleteDraft, flickDraftName } from '@/Services/Posts/drafts/drafts'
import { insetStyle } from './FlickInset'
import { FlickPair } from './FlickPair'
import { useFlickCapture } from './useFlickCapture'

/** Takes a Flick: one photo with each camera. */
export function FlickRecordScreen() {
  const { t } = useTranslation()
  return (
    <PermissionGate permission="can_create_posts" name="FlickRecordScreen" title={t('flick.title')}>
      <FlickRecord />
    </PermissionGate>
  )
}

/** A new `take` in the route starts over with the first photo. */
function FlickRecord() {
  const { top } = useSafeAreaInsets()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const params = useRouteParams<'FlickRecordScreen'>()
  const { isAllowed, cameras, ask: requestPermission } = useCameras()
  useHideTabBarOnFocus()
  const draftName = flickDraftName(useActor())
  useEffect(() => () => deleteDraft(draftName), [draftName])
  return (
    <View testID="FlickRecordScreen" style={styles.screen}>
      {useIsFocused() && <StatusBar icons="light" />}
      {isAllowed === false ? (
        <Message icon="camera" title={t('flick.permissionTitle')} text={t('flick.permission')}>
          <CommonButton
            label={t('flick.enable')}
            onPress={() => void requestAccess('camera', requestPermission)}
          />
          <CommonButton
            variant="glass"
            label={t('flick.settings')}
            onPress={() => void openAppSettings()}
          />
        </Message>
      ) : !cameras ? (
        <Message title={t('flick.loading')} isBusy />
      ) : cameras.length < 2 ? (
        <Message
          icon="camera-reverse"
          title={t(cameras.length ? 'flick.oneCamera' : 'flick.noCamera')}
        />
      ) : (
        <Recorder key={params?.take} cameras={cameras} />
      )}
      <View style={[styles.close, { top: top + 12 }]}>
        <RoundButton
          icon="close"
          color="on_primary"
          label={t('shared.close')}
          onPress={() => navigation.goBack()}
        />
      </View>
    </View>
  )
}

function Recorder({ cameras }: { cameras: CameraInfo[] }) {
  const { top, bottom } = useSafeAreaInsets()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { forStory = false, take: _take, ...contest } = useRouteParams<'FlickRecordScreen'>() ?? {}
  const isFocused = useIsFocused()
  const isInFront = useIsForeground() && isFocused
  const flick = useFlickCapture(
    'back',
    () => void showAlert(t('flick.failedTitle'), t('flick.failed')),
  )
  const { onReady } = flick
  const clearReady = useEffectEvent(() => onReady(undefined))
  useEffect(() => {
    if (!isInFront) clearReady()
  }, [isInFront])
  const { state, side, photos } = flick.capture
  const [first, second] = photos
  const [problem, setProblem] = useState<PlatformError>()
  const [retryCount, setRetryCount] = useState(0)
  const isTaken = state === 'taken'
  const isBusy = state === 'first' || state === 'second'
  const camera = cameras.find((candidate) => candidate.side === side)

  const openUpload = () => {
    const pair = { backPhoto: first ?? '', frontPhoto: second ?? '' }
    if (forStory) navigation.navigate('UploadFlickForStoryScreen', pair)
    else navigation.navigate('UploadFlickScreen', { ...contest, ...pair })
  }
  const handleRetake = () => navigation.setParams({ take: Date.now() })

  return (
    <>
      {first && !second && <Picture source={first} style={styles.fill} />}
      {isTaken && first && second && (
        <FlickPair back={first} front={second} insetTop={top + 16} style={styles.fill} />
      )}
      {!isTaken && camera && (
        <Camera
          key={`${camera.id} ${retryCount}`}
          ref={flick.camera}
          camera={camera}
          active={isInFront}
          mode="photo"
          onReady={() => {
            setProblem(undefined)
            onReady(side)
          }}
          onError={setProblem}
          // The camera is invisible for the second photo: the first one fills the screen meanwhile.
          style={first ? [insetStyle(top + 16), styles.unseen] : styles.fill}
        />
      )}
      {state === 'ready' && problem && (
        <Message
          icon="camera"
          title={t(problem.code === 'busy' ? 'recorder.cameraBusy' : 'recorder.cameraFailed')}
          text={t('recorder.cameraHint')}
        >
          <CommonButton
            label={t('shared.retry')}
            onPress={() => {
              setProblem(undefined)
              setRetryCount(retryCount + 1)
            }}
          />
        </Message>
      )}
      {state === 'ready' && (
        <View style={[styles.side, { top: top + 12 }]}>
          <RoundButton
            icon="camera-reverse"
            color="on_primary"
            label={t('flick.switchSide')}
            onPress={flick.toggleCameraPosition}
          />
        </View>
      )}
      {state === 'second' && (
        <View style={styles.hint}>
          <SpokenText fontFamily="Bold" textStyle={styles.white}>
            {t('flick.taking')}
          </SpokenText>
        </View>
      )}
      <View style={[styles.foot, { bottom: Math.max(bottom, 10) + 10 }]}>
        <View style={styles.footSide}>
          {isTaken && (
            <Pressable role="button" onPress={handleRetake} style={styles.retake}>
              <Icon name="refresh" size={20} color="white" />
              <CommonTypography
                variant="small"
                fontFamily="Medium"
                numberOfLines={1}
                textStyle={styles.white}
              >
                {t('flick.retake')}
              </CommonTypography>
            </Pressable>
          )}
        </View>
        <Pressable
          role="button"
          accessibilityLabel={t(isTaken ? 'flick.useIt' : 'flick.take')}
          aria-busy={isBusy}
          disabled={isBusy}
          onPress={isTaken ? openUpload : flick.capturePhoto}
          style={({ pressed }) => [styles.shutter, pressed && styles.pressed]}
        >
          {isBusy ? (
            <ActivityIndicator color="#FF4E8C" />
          ) : (
            <Icon name={isTaken ? 'arrow-forward' : 'camera'} size={30} color="#FF4E8C" />
          )}
        </Pressable>
        <View style={styles.footSide} />
      </View>
    </>
  )
}

interface MessageProps {
  icon?: 'camera' | 'camera-reverse'
  title: string
  text?: string
  isBusy?: boolean
  children?: React.ReactNode
}

function Message({ icon, title, text, isBusy, children }: MessageProps) {
  return (
    <View style={styles.message}>
      {icon && (
        <View style={styles.mark}>
          <Icon name={icon} size={36} color="#FF4E8C" />
        </View>
      )}
      {isBusy && <ActivityIndicator color="white" size={32} />}
      <CommonTypography fontFamily="Bold" textStyle={[styles.white, styles.centred]}>
        {title}
      </CommonTypography>
      {text && (
        <CommonTypography variant="semiRegular" textStyle={[styles.quiet, styles.centred]}>
          {text}
        </CommonTypography>
      )}
      {children}
    </View>
  )
}

const GLASS = 'rgba(30, 30, 34, 0.6)'

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: 'black' },
  fill: { ...StyleSheet.absoluteFill },
  unseen: { opacity: 0 },
  close: { position: 'absolute', left: 12, borderRadius: 22, backgroundColor: GLASS },
  side: { position: 'absolute', right: 12, borderRadius: 22, backgroundColor: GLASS },
  hint: {
    position: 'absolute',
    bottom: 120,
    alignSelf: 'center',
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderRadius: 18,
    backgroundColor: GLASS,
  },
  foot: { position: 'absolute', left: 16, right: 16, flexDirection: 'row', alignItems: 'center' },
  footSide: { flex: 1, alignItems: 'flex-start' },
  retake: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    height: 44,
    paddingHorizontal: 12,
    borderRadius: 22,
    backgroundColor: GLASS,
  },
  shutter: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 72,
    height: 72,
    borderWidth: 4,
    borderColor: '#FF4E8C',
    borderRadius: 36,
    backgroundColor: 'white',
  },
  pressed: { opacity: 0.7 },
  message: { flex: 1, justifyContent: 'center', gap: 14, paddingHorizontal: 40 },
  mark: {
    alignItems: 'center',
    justifyContent: 'center',
    alignSelf: 'center',
    width: 80,
    height: 80,
    borderRadius: 40,
    backgroundColor: '#FF4E8C30',
  },
  white: { color: 'white' },
  quiet: { color: 'rgba(255, 255, 255, 0.75)' },
  centred: { textAlign: 'center' },
})
