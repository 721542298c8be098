import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useTranslation } from '@/Presentation/Translations/translator'

/**
 * A hint for actions that pages cannot do: the person does them as themselves, even while acting as
 * a page. `undefined` if they act as themselves anyway.
 */
export function useAsYourselfText(): string | undefined {
  const { t } = useTranslation()
  return useActor().isPage ? t('people.asYourself') : undefined
}
