import { moneyText } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'

/** Formats amounts of the wallet. A missing one is shown as unknown, never as 0. */
export function useMoneyFormat(): (amount?: number) => string {
  const { t, language } = useTranslation()
  return (amount) =>
    amount === undefined ? t('wallet.unknown') : moneyText(amount, 'USD', language)
}
