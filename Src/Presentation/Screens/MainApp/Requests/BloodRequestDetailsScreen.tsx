/*
 * Shows everything known about one blood request, laid out as a summary card, a patient card and a
 * card with further information. The post id from the route goes to RequestScreen, which loads the
 * post and calls the render function given here. That function takes the blood request out of the
 * post and hands it to Details. A post without a blood request leaves the body empty under the
 * normal title.
 */
import { useRouteParams } from '@/Core/Navigation/routes'
import { Card } from '@/Presentation/Components/Cards/Card'
import { requestDate } from '@/Presentation/Post/Requests/requestRules'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { BloodRequest } from '@/Services/Posts/reading/records'
import { BloodGroup } from './BloodGroup'
import { RequestScreen } from './RequestScreen'
import { DirectionsTile, InfoTile, SideBySide, SummaryCard } from './requestParts'

export function BloodRequestDetailsScreen() {
  const { postId } = useRouteParams<'BloodRequestDetailsScreen'>()
  const { t } = useTranslation()
  // The title ignores the post passed to `titleOf`, so it reads the same before and after loading.
  return (
    <RequestScreen
      name="BloodRequestDetailsScreen"
      postId={postId}
      titleOf={() => t('createPost.specialPost.viewDetails')}
    >
      {({ blood_request: request }) => request && <Details request={request} />}
    </RequestScreen>
  )
}

/**
 * Mounted only when a request exists, so its fields are read without a guard. The title falls back
 * to '--' for a missing blood group, as the badge does by itself. Notes are the one field whose
 * tile is left out when empty, and `!!` makes that condition a boolean, so an empty string is not
 * rendered.
 */
function Details({ request }: { request: BloodRequest }) {
  const { t, language } = useTranslation()
  return (
    <>
      <SummaryCard
        kind={t('createPost.specialPost.bloodNeeded')}
        title={t('createPost.specialPost.bloodRequestDetailsTitle', {
          bloodGroup: request.blood_group || '--',
        })}
        text={t('createPost.specialPost.bloodRequestDetailsSubtitle')}
        end={<BloodGroup group={request.blood_group} />}
      >
        <SideBySide>
          <InfoTile
            isBoxed
            label={t('createPost.specialPost.bagsNeeded', {
              count: formatDigits(request.bag_count, language),
            })}
            value={requestDate(request.needed_date, language)}
          />
          <DirectionsTile place={request} />
        </SideBySide>
      </SummaryCard>
      <Card>
        <SideBySide>
          <InfoTile label={t('createPost.preview.patient')} value={request.patient_name} />
          <InfoTile label={t('createPost.preview.hospital')} value={request.hospital_name} />
        </SideBySide>
      </Card>
      <Card title={t('createPost.specialPost.moreInformation')}>
        <InfoTile label={t('createPost.forms.blood.locationLabel')} value={request.location} />
        <InfoTile
          label={t('createPost.forms.blood.medicalConditionLabel')}
          value={request.medical_condition}
        />
        <InfoTile
          hasLinks
          label={t('createPost.forms.blood.contactLabel')}
          value={request.contact}
        />
        {!!request.notes && (
          <InfoTile
            hasLinks
            label={t('createPost.forms.blood.additionalDetailsLabel')}
            value={request.notes}
          />
        )}
      </Card>
    </>
  )
}
