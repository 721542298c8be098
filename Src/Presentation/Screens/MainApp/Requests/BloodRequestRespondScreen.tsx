/*
 * Asks the viewer to confirm a donation before it is sent. RequestScreen loads the post, and its
 * blood request fills a card with the blood group, patient and hospital. RespondForm wraps that
 * card and receives the post id, the button label and the texts for success. If the post has no
 * blood request, no form is rendered, so there is nothing to confirm.
 */
import { useRouteParams } from '@/Core/Navigation/routes'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { useTranslation } from '@/Presentation/Translations/translator'
import { RequestScreen } from './RequestScreen'
import { RespondForm } from './RespondForm'
import { InfoTile, SideBySide } from './requestParts'

/** Lets somebody offer to donate blood for a request. */
export function BloodRequestRespondScreen() {
  const { postId } = useRouteParams<'BloodRequestRespondScreen'>()
  const { t } = useTranslation()
  // Kept in a variable because the same text heads both the screen and the card.
  const title = t('createPost.specialPost.acceptBloodDonationTitle')
  return (
    <RequestScreen name="BloodRequestRespondScreen" postId={postId} titleOf={() => title}>
      {({ blood_request: request }) =>
        request && (
          <RespondForm
            postId={postId}
            label={t('createPost.specialPost.confirmDonation')}
            success={{
              title: t('createPost.specialPost.successTitle'),
              message: t('createPost.specialPost.donationSuccessMessage'),
            }}
          >
            <Card title={title}>
              <SecondaryText>
                {t('createPost.specialPost.acceptBloodDonationBody', {
                  bloodGroup: request.blood_group || '--',
                })}
              </SecondaryText>
              <SideBySide>
                <InfoTile label={t('createPost.preview.patient')} value={request.patient_name} />
                <InfoTile label={t('createPost.preview.hospital')} value={request.hospital_name} />
              </SideBySide>
            </Card>
          </RespondForm>
        )
      }
    </RequestScreen>
  )
}
