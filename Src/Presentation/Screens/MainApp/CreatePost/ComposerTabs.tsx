import { useTypedSelector } from '@/Core/Store/store'
import type { CurrentUserProfile } from '@/Core/types'
import { Tabs } from '@/Presentation/Components/Choices/Tabs'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { type DraftKind, turnPhotos } from '@/Services/Posts/drafts/draft'
import type { PostCategoryMetadata, RequestKind } from '@/Services/Posts/reading/requestDetails'
import { defaultUntil } from './Requests/requestDates'
import type { Composer } from './useComposer'

const TABS: { kind: DraftKind; icon: IconName }[] = [
  { kind: 'post', icon: 'document-text-outline' },
  { kind: 'blood', icon: 'heart-outline' },
  { kind: 'food', icon: 'restaurant-outline' },
  { kind: 'essentials', icon: 'cube-outline' },
]

/**
 * What a new request begins with. The person's own place is where they give something away; donors
 * of blood have to find the hospital.
 */
function firstDetails(kind: RequestKind, person: CurrentUserProfile | null): PostCategoryMetadata {
  const contact = person?.phone_number?.trim() || undefined
  if (kind === 'blood') return { units: '1', contact }
  const { location, latitude, longitude } = person ?? {}
  return {
    quantity: '1',
    condition: kind === 'essentials' ? 'USED' : undefined,
    contact,
    ...(location && { location, latitude, longitude, pickedPlace: location }),
    ...defaultUntil(),
  }
}

/** What kind of post it is going to be. Each kind keeps what was filled in; a text written before goes along. */
export function ComposerTabs({ draft, change }: Pick<Composer, 'draft' | 'change'>) {
  const { t } = useTranslation()
  const palette = useDravikTheme()
  const person = useTypedSelector((state) => state.user.user)
  const choose = (kind: DraftKind) =>
    change((now) => {
      const { details, text } = now
      const photos = turnPhotos(now, kind)
      if (kind === 'post') return { kind, ...photos }
      const own = details[kind] ?? firstDetails(kind, person)
      const message = own.message ?? (text.trim() ? text : undefined)
      return { kind, ...photos, details: { ...details, [kind]: { ...own, message } } }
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
