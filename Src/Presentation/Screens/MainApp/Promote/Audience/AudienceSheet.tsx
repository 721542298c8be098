import { StyleSheet } from 'react-native'
import { Sheet, SheetScroll } from '@/Platform/dialogs/Sheet'
import { SheetRow, SheetTitle } from '@/Presentation/Components/Rows/SheetRow'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useTranslation } from '@/Presentation/Translations/translator'
import { type AudienceChoice, applySavedAudience, chooseMode } from '@/Services/Ads/audienceChoice'
import type { SavedAudience } from '@/Services/Ads/audiences'
import { formatAudienceMeta } from '../adTexts'
import { audienceTitle } from './audienceTitle'

interface AudienceSheetProps {
  visible: boolean
  onClose(): void
  choice: AudienceChoice
  saved: SavedAudience[]
  onChange(choice: AudienceChoice): void
  onEdit(): void
  onCreate(): void
}

/** Lists the audiences to choose from: automatic, manual and all saved ones. */
export function AudienceSheet(props: AudienceSheetProps) {
  const { visible, onClose, choice, saved, onChange, onEdit, onCreate } = props
  const { t, language } = useTranslation()
  const closeAnd = (action: () => void) => () => {
    onClose()
    action()
  }
  const closeAndChoose = (next: AudienceChoice) => closeAnd(() => onChange(next))
  const renderHeading = (text: string) => (
    <CommonTypography variant="semiRegular" fontFamily="Bold" style={styles.inset}>
      {text}
    </CommonTypography>
  )
  return (
    <Sheet visible={visible} onClose={onClose} heights={['82%']}>
      <SheetTitle title={t('audience.change.title')} />
      <SheetScroll contentContainerStyle={styles.list}>
        <CommonTypography variant="semiRegular" color="secondaryContent" style={styles.inset}>
          {t('audience.change.text')}
        </CommonTypography>
        {renderHeading(t('audience.change.selected'))}
        <SheetRow
          icon="people"
          label={audienceTitle(choice, t)}
          hint={formatAudienceMeta(choice.targeting, language, t)}
          hasArrow
          onPress={closeAnd(onEdit)}
        />
        {renderHeading(t('audience.change.available'))}
        <SheetRow
          icon="add-circle-outline"
          label={t('audience.change.create')}
          hasArrow
          onPress={closeAnd(onCreate)}
        />
        <SheetRow
          icon="options-outline"
          label={t('audience.manual')}
          onPress={closeAndChoose(chooseMode(choice, 'manual'))}
        />
        <SheetRow
          icon="sparkles-outline"
          label={t('audience.advantage')}
          onPress={closeAndChoose(chooseMode(choice, 'advantage'))}
        />
        {saved.map((audience) => (
          <SheetRow
            key={audience.id}
            icon="bookmark-outline"
            label={audience.name}
            hint={formatAudienceMeta(audience.targeting, language, t)}
            onPress={closeAndChoose(applySavedAudience(audience))}
          />
        ))}
      </SheetScroll>
    </Sheet>
  )
}

const styles = StyleSheet.create({
  list: { gap: 6, paddingBottom: 24 },
  inset: { marginHorizontal: 20, marginTop: 8 },
})
