import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useTranslation } from '@/Presentation/Translations/translator'

/** What stands beside a deed that pages cannot do: also who acts as a page does it in their own name. */
export function useAsYourself(): string | undefined {
  const { t } = useTranslation()
  return useActor().isPage ? t('people.asYourself') : undefined
}
