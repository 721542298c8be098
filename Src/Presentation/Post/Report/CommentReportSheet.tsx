import { useRef, useState } from 'react'
import { Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { dialogsUntilSignOut } from '@/Core/Session/dialogsUntilSignOut'
import type { Id } from '@/Core/types'
import { Sheet, type SheetHandle, SheetScroll } from '@/Platform/dialogs/Sheet'
import { FullScreen } from '@/Platform/photos/FullScreen'
import { KeyboardLift } from '@/Platform/touch/keyboard'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { SheetTitle } from '@/Presentation/Components/Rows/SheetRow'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useBusy } from '@/Presentation/Hooks/useBusy'
import { useOpenCount } from '@/Presentation/Hooks/useOpenCount'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { reportComment } from '@/Services/Posts/sending/reports'
import { inlineHeight } from './inlineHeight'
import { ReasonRows } from './ReasonRows'
import { reportErrorTexts } from './reportErrorTexts'
import type { ReportReason } from './reportReasons'

interface CommentReportSheetProps {
  visible: boolean
  onClose(): void
  commentId: Id
  commentOwnerName?: string
  /** Called when the server has the report, just before the sheet closes. */
  onSuccess?(): void
  /** "inline": for use inside another sheet. The form then opens in a window above that sheet. */
  presentation?: 'bottom-sheet' | 'inline'
}

/** Reports a comment in two steps: first the reason, then the details. */
export function CommentReportSheet(props: CommentReportSheetProps) {
  const openCount = useOpenCount(props.visible)
  const Frame = props.presentation === 'inline' ? InlineSheet : BottomSheet
  return <Frame key={props.presentation} openCount={openCount} {...props} />
}

interface FrameProps extends CommentReportSheetProps {
  openCount: number
}

function BottomSheet({ openCount, ...props }: FrameProps) {
  const sheet = useRef<SheetHandle>(null)
  return (
    <Sheet ref={sheet} visible={props.visible} onClose={props.onClose} heights={['58%', '84%']}>
      <SheetScroll showsVerticalScrollIndicator={false}>
        <ReportSteps
          key={openCount}
          {...props}
          onStepChange={(isFirstStep) => sheet.current?.jumpTo(isFirstStep ? 0 : 1)}
        />
      </SheetScroll>
    </Sheet>
  )
}

function InlineSheet({ openCount, ...props }: FrameProps) {
  return (
    <FullScreen visible={props.visible} onBack={props.onClose} transparent>
      <InlineBody key={openCount} {...props} />
    </FullScreen>
  )
}

function InlineBody(props: CommentReportSheetProps) {
  const palette = useDravikTheme()
  const { RHeight } = useResponsiveSize()
  const { top, bottom } = useSafeAreaInsets()
  const { t } = useTranslation()
  const [isFirstStep, setFirstStep] = useState(true)
  const sheetStyle = {
    height: inlineHeight(RHeight, top, isFirstStep),
    paddingBottom: bottom,
    backgroundColor: surfaceColour(palette),
    borderColor: palette.base_400,
  }
  return (
    <KeyboardLift style={[styles.window, { paddingTop: top + 8 }]}>
      <Pressable
        role="button"
        aria-label={t('shared.close')}
        onPress={props.onClose}
        style={[StyleSheet.absoluteFill, styles.backdrop]}
      />
      <View style={[styles.sheet, sheetStyle]}>
        <View style={[styles.handle, { backgroundColor: palette.base_400 }]} />
        <ScrollView keyboardShouldPersistTaps="handled" showsVerticalScrollIndicator={false}>
          <ReportSteps {...props} onStepChange={setFirstStep} />
        </ScrollView>
      </View>
    </KeyboardLift>
  )
}

interface StepsProps extends CommentReportSheetProps {
  onStepChange(isFirstStep: boolean): void
}

function ReportSteps({
  commentId,
  commentOwnerName,
  onSuccess,
  onClose,
  onStepChange,
}: StepsProps) {
  const { t } = useTranslation()
  const [reason, setReason] = useState<ReportReason>()
  const [text, setText] = useState('')
  const [isSending, runUnlessBusy] = useBusy()

  const choose = (chosen?: ReportReason) => {
    setReason(chosen)
    onStepChange(!chosen)
  }

  const send = async (chosenReason: ReportReason) => {
    const { showToast } = dialogsUntilSignOut()
    try {
      await reportComment(commentId, chosenReason, text.trim())
      onSuccess?.()
      showToast({
        title: t('report.commentDoneTitle'),
        message: t('report.commentDoneMessage'),
        preset: 'done',
      })
      onClose()
    } catch (error) {
      const fallback = [t('report.commentFailedTitle'), t('report.commentFailedMessage')] as const
      const [title, message] = reportErrorTexts(error, t, fallback)
      showToast({ title, message, preset: 'error' })
    }
  }

  return (
    <>
      <SheetTitle
        title={t(reason ? 'report.commentDetails' : 'report.commentTitle')}
        onBack={reason && (() => choose())}
      />
      <View style={styles.about}>
        {commentOwnerName && (
          <CommonTypography variant="small" color="secondaryContent">
            {t('report.commentBy', { name: commentOwnerName })}
          </CommonTypography>
        )}
        {reason && (
          <CommonTypography variant="small" color="secondaryContent">
            {t('report.commentReason', { reason: t(`report.reasons.${reason}`) })}
          </CommonTypography>
        )}
      </View>
      {reason ? (
        <View style={styles.form}>
          <TextField
            multiline
            maxLength={500}
            label={t('report.details')}
            value={text}
            onChangeText={setText}
            placeholder={t('report.commentHint')}
            autoFocus
            autoCorrect={false}
            spellCheck={false}
            autoCapitalize="sentences"
            editable={!isSending}
          />
          <CommonButton
            label={t('report.commentSubmit')}
            loading={isSending}
            onPress={() => runUnlessBusy(() => send(reason))}
          />
        </View>
      ) : (
        <ReasonRows onChoose={choose} />
      )}
    </>
  )
}

const styles = StyleSheet.create({
  about: { gap: 2, paddingBottom: 8, paddingHorizontal: 20 },
  form: { gap: 16, paddingHorizontal: 20, paddingTop: 8, paddingBottom: 20 },
  window: { flex: 1, justifyContent: 'flex-end' },
  backdrop: { backgroundColor: 'rgba(0, 0, 0, 0.45)' },
  sheet: {
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
    borderWidth: 1,
    borderBottomWidth: 0,
  },
  handle: { alignSelf: 'center', width: 40, height: 4, marginVertical: 10, borderRadius: 2 },
})
