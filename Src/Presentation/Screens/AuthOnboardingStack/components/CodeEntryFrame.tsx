import type { ReactNode } from 'react'
import { Text } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useTranslation } from '@/Presentation/Translations/translator'
import { AuthFrame } from './AuthFrame'

/** The frame of the forms for a code; shows where the code was sent. */
export function CodeEntryFrame(props: { testID: string; sentTo: string; children: ReactNode }) {
  const { t } = useTranslation('authOnboardingStack')
  return (
    <AuthFrame
      testID={props.testID}
      heading={t('screens.SubmitOtpScreen.content.heading')}
      subHeading={
        <Text>
          {t('screens.SubmitOtpScreen.content.subHeading')}
          {'\n'}
          <CommonTypography fontFamily="Medium" color="primaryText">
            {props.sentTo}
          </CommonTypography>
        </Text>
      }
    >
      {props.children}
    </AuthFrame>
  )
}
