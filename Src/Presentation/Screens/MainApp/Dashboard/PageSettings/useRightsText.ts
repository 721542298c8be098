import type { PagePermissions } from '@/Core/types'
import { useTranslation } from '@/Presentation/Translations/translator'
import { RIGHTS } from './rights'

/** Names what a person may do for a page, in one line. */
export function useRightsText() {
  const { t } = useTranslation()
  return (rights: PagePermissions): string => {
    if (rights.full_access) return t('pageAccess.rights.full_access')
    const granted = RIGHTS.filter((right) => rights[right])
    return (
      granted.map((right) => t(`pageAccess.rights.${right}`)).join(' • ') || t('pageAccess.none')
    )
  }
}
