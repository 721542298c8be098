import { ScrollView, StyleSheet } from 'react-native'
import type { IconName } from '@/Presentation/Components/Icon'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { DraftKind } from '@/Services/Posts/draft'
import type { PostCategoryMetadata, RequestKind } from '@/Services/Posts/requestDetails'
import { Chip } from './Requests/fields'
import { defaultUntil } from './Requests/requestDates'
import type { Composer } from './useComposer'

const TABS: { kind: DraftKind; icon: IconName }[] = [
  { kind: 'post', icon: 'document-text-outline' },
  { kind: 'blood', icon: 'heart-outline' },
  { kind: 'food', icon: 'restaurant-outline' },
  { kind: 'essentials', icon: 'cube-outline' },
]

/** What a new request begins with. */
const firstDetails = (kind: RequestKind): PostCategoryMetadata =>
  kind === 'blood'
    ? { units: '1' }
    : {
        quantity: '1',
        condition: kind === 'essentials' ? 'USED' : undefined,
        ...defaultUntil(),
      }

/** What kind of post it is going to be. Each kind keeps what was filled in; a text written before goes along. */
export function ComposerTabs({ draft, change }: Pick<Composer, 'draft' | 'change'>) {
  const { t } = useTranslation()
  const choose = (kind: DraftKind) =>
    change(({ details, text }) => {
      if (kind === 'post') return { kind }
      const own = details[kind] ?? firstDetails(kind)
      const message = own.message ?? (text.trim() ? text : undefined)
      return { kind, details: { ...details, [kind]: { ...own, message } } }
    })
  return (
    <ScrollView
      horizontal
      role="radiogroup"
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.bar}
      contentContainerStyle={styles.tabs}
    >
      {TABS.map(({ kind, icon }) => (
        <Chip
          key={kind}
          icon={icon}
          text={t(`createPost.categoryTabs.${kind}`)}
          isChosen={draft.kind === kind}
          onPress={() => choose(kind)}
        />
      ))}
    </ScrollView>
  )
}

const styles = StyleSheet.create({
  bar: { flexGrow: 0 },
  tabs: { gap: 8, paddingHorizontal: 16, paddingVertical: 12 },
})
