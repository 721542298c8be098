/*
 * Shows a post's menu in a sheet and, for a complaint, walks through further steps in the same
 * sheet until the report is sent. MenuSteps holds the current step and draws the options, the
 * reasons, the details form or the thanks. Other actions close the sheet and go straight to
 * onAction, whereas a complaint gets there only after reportPost has resolved. Step changes also
 * go up to ReportSheet, which holds the sheet's handle and switches its height.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { dialogsUntilSignOut } from '@/Core/Session/dialogsUntilSignOut'
import type { Id } from '@/Core/types'
import { Sheet, type SheetHandle, SheetScroll } from '@/Platform/dialogs/Sheet'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { SheetRow, SheetTitle, useSheetHeight } from '@/Presentation/Components/Rows/SheetRow'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useBusy } from '@/Presentation/Hooks/useBusy'
import { useOpenCount } from '@/Presentation/Hooks/useOpenCount'
import type { ReportSheetAction } from '@/Presentation/Post/Owner/postMenu'
import { requireSignIn } from '@/Presentation/Relations/guardedActions'
import { useAsYourselfText } from '@/Presentation/Relations/useAsYourselfText'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { reportPost } from '@/Services/Posts/sending/reports'
import { getMenuOptions, type PostMenuState } from './postOptions'
import { ReasonRows } from './ReasonRows'
import { reportErrorTexts } from './reportErrorTexts'
import type { ReportReason } from './reportReasons'

interface ReportSheetProps extends PostMenuState {
  visible: boolean
  onClose(): void
  postId: Id
  /**
   * Called with the chosen action, which the caller then carries out. "report" and "copyright"
   * only come after this sheet has sent the report.
   */
  onAction(action: ReportSheetAction): void
}

/** The menu of a post, with the forms to report it. */
export function ReportSheet({
  visible,
  onClose,
  postId,
  onAction,
  ...menuState
}: ReportSheetProps) {
  const sheet = useRef<SheetHandle>(null)
  // Serves as the key of MenuSteps, so a new count remounts it and drops the step and any typed
  // text left from before.
  const openCount = useOpenCount(visible)
  // The first height follows the number of options, so it must use the same menu state as the
  // rows. The second, 80%, is for all later steps.
  const heightFor = useSheetHeight(79)
  return (
    <Sheet
      ref={sheet}
      visible={visible}
      onClose={onClose}
      heights={[heightFor(getMenuOptions(menuState).length), '80%']}
      testID="post-menu"
    >
      <MenuSteps
        key={openCount}
        menuState={menuState}
        postId={postId}
        onAction={onAction}
        onClose={onClose}
        onStepChange={(isFirstStep) => sheet.current?.jumpTo(isFirstStep ? 0 : 1)}
      />
    </Sheet>
  )
}

type Complaint = ReportReason | 'COPYRIGHT_CLAIM'
/**
 * The object form is the details step and carries the complaint, so that step can't exist without
 * one.
 */
type Step = 'options' | 'reasons' | 'thanks' | { complaint: Complaint }

const THANKS_MS = 800
const ACTIONS_WITH_ARROW: ReportSheetAction[] = ['share', 'edit', 'report', 'copyright']
const PERSONAL_ACTIONS: ReportSheetAction[] = ['follow', 'unfollow', 'block']

interface StepsProps extends Pick<ReportSheetProps, 'postId' | 'onAction' | 'onClose'> {
  menuState: PostMenuState
  onStepChange(isFirstStep: boolean): void
}

function MenuSteps({ menuState, postId, onAction, onClose, onStepChange }: StepsProps) {
  const { t } = useTranslation()
  const asYourselfText = useAsYourselfText()
  const [step, setStep] = useState<Step>('options')
  // Changes the step and the sheet's height together, so use it instead of setStep alone. Going
  // from options to reasons passes false and the sheet jumps to height 1; going back passes true
  // and it returns to height 0.
  const goTo = (nextStep: Step) => {
    setStep(nextStep)
    onStepChange(nextStep === 'options')
  }

  const choose = (action: ReportSheetAction) => {
    const isComplaint = action === 'report' || action === 'copyright'
    if (isComplaint && requireSignIn()) {
      return goTo(action === 'report' ? 'reasons' : { complaint: 'COPYRIGHT_CLAIM' })
    }
    onClose()
    if (!isComplaint) onAction(action)
  }

  if (step === 'thanks') return <Thanks onEnd={onClose} />
  if (typeof step === 'object') {
    const isClaim = step.complaint === 'COPYRIGHT_CLAIM'
    return (
      <Details
        postId={postId}
        complaint={step.complaint}
        onBack={() => goTo(isClaim ? 'options' : 'reasons')}
        onSent={() => {
          // The sheet stays open here, as Thanks calls onClose itself when its time is over. The
          // caller hears of the report at once, not after that delay.
          goTo('thanks')
          onAction(isClaim ? 'copyright' : 'report')
        }}
      />
    )
  }
  return (
    <SheetScroll showsVerticalScrollIndicator={false}>
      {step === 'reasons' ? (
        <>
          <SheetTitle title={t('report.whyPost')} onBack={() => goTo('options')} />
          <ReasonRows onChoose={(complaint) => goTo({ complaint })} />
        </>
      ) : (
        <>
          <SheetTitle title={t('postMenu.title')} />
          {getMenuOptions(menuState).map(({ action, icon, label }) => (
            <SheetRow
              key={action}
              icon={icon}
              label={t(`postMenu.${label ?? action}`)}
              hint={PERSONAL_ACTIONS.includes(action) ? asYourselfText : undefined}
              hasArrow={ACTIONS_WITH_ARROW.includes(action)}
              isDangerous={action === 'delete'}
              onPress={() => choose(action)}
            />
          ))}
        </>
      )}
    </SheetScroll>
  )
}

interface DetailsProps {
  postId: Id
  complaint: Complaint
  onBack(): void
  onSent(): void
}

/**
 * The text may stay empty: submitting isn't blocked, and an empty string is then sent. After a
 * failure the form keeps its text, so the user can send it again.
 */
function Details({ postId, complaint, onBack, onSent }: DetailsProps) {
  const { t } = useTranslation()
  const [text, setText] = useState('')
  const [isSending, runUnlessBusy] = useBusy()

  const send = async () => {
    // Taken before the request starts, so the alert function belongs to the moment the user
    // pressed the button, not to the moment the request fails.
    const { showAlert } = dialogsUntilSignOut()
    try {
      await reportPost(postId, complaint, text.trim())
      onSent()
    } catch (error) {
      const fallback = [t('report.failedTitle'), t('report.failedMessage')] as const
      void showAlert(...reportErrorTexts(error, t, fallback))
    }
  }

  return (
    <SheetScroll showsVerticalScrollIndicator={false}>
      <SheetTitle
        title={
          complaint === 'COPYRIGHT_CLAIM' ? t('report.copyright') : t(`report.reasons.${complaint}`)
        }
        onBack={onBack}
      />
      <View style={styles.form}>
        <TextField
          multiline
          maxLength={500}
          label={t('report.details')}
          autoCapitalize="sentences"
          value={text}
          onChangeText={setText}
          placeholder={t('report.detailsHint')}
          editable={!isSending}
        />
        <CommonButton
          label={t('report.submit')}
          loading={isSending}
          onPress={() => runUnlessBusy(send)}
        />
      </View>
    </SheetScroll>
  )
}

/** Thanks for a report, then closes the sheet. */
function Thanks({ onEnd }: { onEnd(): void }) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  // Lets the timer call the newest onEnd while the effect keeps an empty dependency list. With
  // onEnd as a dependency, each new function from the parent would restart the wait.
  const finish = useEffectEvent(onEnd)
  useEffect(() => {
    const timer = setTimeout(() => finish(), THANKS_MS)
    // Without this, a Thanks that unmounts before its 800 ms are over would still call onEnd
    // later.
    return () => clearTimeout(timer)
  }, [])
  return (
    <View role="status" aria-live="polite" style={styles.thanks}>
      <Icon name="checkmark-circle" size={56} color={palette.primary} />
      <CommonTypography fontFamily="Medium" textStyle={styles.centred}>
        {t('report.thanks')}
      </CommonTypography>
    </View>
  )
}

const styles = StyleSheet.create({
  form: { gap: 16, paddingHorizontal: 20, paddingTop: 8, paddingBottom: 20 },
  thanks: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 32 },
  centred: { textAlign: 'center' },
})
