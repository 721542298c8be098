import { useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { type FeelsClipParams, useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { currentUserId } from '@/Core/Session/currentUserId'
import { afterTransition } from '@/Platform/screens/afterTransition'
import { FormScroll } from '@/Platform/touch/keyboard'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { ContestLine } from '@/Presentation/Contests/ContestLine'
import { DHAKA, useAppLocation } from '@/Presentation/Location/appLocation'
import { AuthorHead } from '@/Presentation/Profile/AuthorHead'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { isWebUrl, type NewFeels } from '@/Services/Dodar/createFeelsPost'
import {
  readStoredCaption,
  removeStoredCaption,
  removeStoredClip,
  storeCaption,
} from '@/Services/Dodar/keptClip'
import { hasVisibleFeelsEffect } from '@/Services/Dodar/look'
import { canRenderFilter, isTooLongToRender } from '@/Services/Dodar/renderEffects'
import { startUploadTask } from '@/Services/Uploads/postUploadService'
import { AudienceCards } from './AudienceCards'
import { CaptionCard } from './CaptionCard'

export function CaptionFeelsScreen() {
  const clip = useRouteParams<'CaptionFeelsScreen'>()
  const { key } = useActor()
  return clip ? <Caption key={key} clip={clip} /> : null
}

/** The last step before posting a video: its caption, audience and location. */
function Caption({ clip }: { clip: FeelsClipParams }) {
  const { t } = useTranslation()
  const { bottom } = useSafeAreaInsets()
  const actor = useActor()
  const { isPage, pageId, isPrivate } = actor
  const [caption, setCaption] = useState(() => readStoredCaption(actor))
  const { text, visibility: chosenVisibility, isPlaceless } = caption
  const changeCaption = (fields: Partial<typeof caption>) => {
    const next = { ...caption, ...fields }
    setCaption(next)
    storeCaption(next, actor)
  }
  // The account may have been made private since "everyone" was chosen.
  const personVisibility = isPrivate ? 'FRIENDS' : (chosenVisibility ?? 'PUBLIC')
  const visibility = isPage ? 'PUBLIC' : personVisibility
  const { address, chooserId } = useAppLocation()
  const place = address.trim()
  const isPlaceChosen = place !== '' && place !== DHAKA.address && chooserId === currentUserId()
  const showsPlace = isPlaceChosen && !isPlaceless
  const publish = usePublish(clip)

  const { videoSpeed, effectConfig, durationSec = 0 } = clip
  const hasLook = hasVisibleFeelsEffect(effectConfig)
  const isTooLongForLook = isTooLongToRender(durationSec) && (hasLook || videoSpeed !== 1)
  const contest = clip.contestTitle
  return (
    <ScreenFrame
      name="CaptionFeelsScreen"
      background="cards"
      title={
        contest ? t('recorder.caption.titleContest', { contest }) : t('recorder.caption.title')
      }
    >
      <FormScroll contentContainerStyle={styles.cards}>
        <AuthorHead author={actor} />
        <CaptionCard
          video={clip.path}
          text={text}
          onChange={(next) => changeCaption({ text: next })}
          look={effectConfig}
        />
        {clip.contestId && <ContestLine title={contest} visibility={visibility} />}
        <AudienceCards
          choices={isPage ? 'none' : isPrivate ? 'friends' : 'all'}
          chosen={visibility}
          onChoose={(next) => changeCaption({ visibility: next })}
        />
        {clip.audioUrl && (
          <InfoRow
            icon="musical-notes"
            text={
              isWebUrl(clip.audioUrl)
                ? clip.musicTitle || t('recorder.caption.sound')
                : t('recorder.caption.ownSound')
            }
          />
        )}
        {showsPlace && (
          <InfoRow
            icon="location-outline"
            text={t('recorder.caption.location', { place })}
            onRemove={() => changeCaption({ isPlaceless: true })}
          />
        )}
        {isTooLongForLook ? (
          <InfoRow icon="information-circle-outline" text={t('recorder.caption.longVideo')} />
        ) : (
          hasLook &&
          !canRenderFilter() && (
            <InfoRow icon="information-circle-outline" text={t('recorder.caption.lookNotKept')} />
          )
        )}
      </FormScroll>
      <View style={[styles.footer, { paddingBottom: bottom + 12 }]}>
        <CommonButton
          label={t('recorder.caption.post')}
          onPress={() =>
            publish({
              text,
              visibility,
              location: showsPlace ? place : undefined,
              pageId,
            })
          }
        />
      </View>
    </ScreenFrame>
  )
}

/** Starts the upload and resets the recorder's screens, so that nothing is posted twice. */
function usePublish(clip: FeelsClipParams) {
  const navigation = useAppNavigation()
  const hasPublished = useRef(false)
  return (feels: Pick<NewFeels, 'text' | 'visibility' | 'location' | 'pageId'>) => {
    if (hasPublished.current) return
    hasPublished.current = true
    const { path, mimeType, fileName, musicId, audioUrl, contestId } = clip
    const { videoSpeed, effectConfig, durationSec } = clip
    startUploadTask({
      kind: 'feels',
      caption: feels.text.trim(),
      input: {
        ...feels,
        musicId,
        musicUrl: audioUrl,
        contestId,
        videoSpeed,
        effectConfig,
        durationSec,
      } satisfies NewFeels,
      media: [{ address: path, kind: 'video', mimeType, name: fileName, isHandedOver: true }],
    })
    removeStoredClip(path)
    removeStoredCaption(feels)
    navigation.navigate('MainApp', {
      screen: 'FeedStack',
      params: { screen: 'FeedScreen', params: { refreshTrigger: Date.now() } },
    })
    // After the transition: on cheap phones, rendering the recorder would make it stutter.
    afterTransition(() => navigation.reset({ index: 0, routes: [{ name: 'AddPostScreen' }] }))
  }
}

interface InfoRowProps {
  icon: IconName
  text: string
  onRemove?(): void
}

function InfoRow({ icon, text, onRemove }: InfoRowProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  return (
    <View style={[styles.fact, { backgroundColor: surfaceColour(palette) }]}>
      <Icon name={icon} size={20} color={palette.primary} />
      <CommonTypography variant="semiRegular" textStyle={styles.factText}>
        {text}
      </CommonTypography>
      {onRemove && (
        <RoundButton
          icon="close"
          size={32}
          color="secondaryContent"
          label={t('recorder.caption.removeLocation')}
          onPress={onRemove}
        />
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  cards: { gap: 12, padding: 12, paddingBottom: 24 },
  footer: { paddingHorizontal: 16, paddingTop: 8 },
  fact: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 52,
    paddingHorizontal: 16,
    paddingVertical: 10,
    borderRadius: 16,
  },
  factText: { flex: 1, lineHeight: 20 },
})
