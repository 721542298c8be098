import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useTypedSelector } from '@/Core/Store/store'
import type { CurrentUserProfile } from '@/Core/types'
import { Tabs } from '@/Presentation/Components/Choices/Tabs'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { useMyPage } from '@/Services/Pages/ownPages'
import { type DraftKind, photoFieldsFor } from '@/Services/Posts/drafts/draft'
import {
  type PostCategoryMetadata,
  prefillPlace,
  type RequestKind,
} from '@/Services/Posts/reading/requestDetails'
import type { Composer } from './useComposer'

const TABS: { kind: DraftKind; icon: IconName }[] = [
  { kind: 'post', icon: 'document-text-outline' },
  { kind: 'blood', icon: 'heart-outline' },
  { kind: 'food', icon: 'restaurant-outline' },
  { kind: 'essentials', icon: 'cube-outline' },
]

type Sender = Pick<CurrentUserProfile, 'phone_number' | 'location' | 'latitude' | 'longitude'>

/**
 * The prefilled values of a new request. Offers start with the sender's location. Blood requests do
 * not: donors need the location of the hospital.
 */
function prefillRequest(kind: RequestKind, sender: Sender): PostCategoryMetadata {
  const contact = sender.phone_number?.trim() || undefined
  if (kind === 'blood') return { units: '1', contact }
  const { location } = sender
  // A position of 0, 0 means that there is none.
  const [latitude, longitude] = [sender.latitude || undefined, sender.longitude || undefined]
  return {
    quantity: '1',
    condition: kind === 'essentials' ? 'USED' : undefined,
    isFree: true,
    contact,
    ...(location && prefillPlace({ location, latitude, longitude })),
  }
}

/** The phone number and place that prefill a request. For a page: only the page's own place. */
function useSender(): Sender {
  const person = useTypedSelector((state) => state.user.user)
  const { isPage, pageId } = useActor()
  const page = useMyPage(pageId ?? null)
  return (isPage ? page && { ...page, phone_number: undefined } : person) ?? {}
}

/**
 * Selects the kind of post. Each kind keeps its own form; a request starts with the text of the
 * ordinary post.
 */
export function ComposerTabs({ draft, change }: Pick<Composer, 'draft' | 'change'>) {
  const { t } = useTranslation()
  const palette = useDravikTheme()
  const sender = useSender()
  const choose = (kind: DraftKind) =>
    change((prev) => {
      const { details: requestForms, begunWith: prefilledForms, text } = prev
      const photoFields = photoFieldsFor(prev, kind)
      if (kind === 'post') return { kind, ...photoFields }
      const prefilledForm = prefilledForms?.[kind] ?? prefillRequest(kind, sender)
      const currentForm = requestForms[kind] ?? prefilledForm
      const message = currentForm.message ?? (text.trim() ? text : undefined)
      return {
        kind,
        ...photoFields,
        details: { ...requestForms, [kind]: { ...currentForm, message } },
        begunWith: { ...prefilledForms, [kind]: prefilledForm },
      }
    })
  return (
    <Tabs<DraftKind>
      label={t('createPost.header.create')}
      tabs={TABS.map(({ kind, icon }) => ({
        key: kind,
        label: t(`createPost.categoryTabs.${kind}`),
        icon: (
          <Icon
            name={icon}
            size={18}
            color={draft.kind === kind ? palette.primaryText : palette.secondaryContent}
          />
        ),
      }))}
      selected={draft.kind}
      onSelect={choose}
    />
  )
}
