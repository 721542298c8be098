import { moneyText } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'

/** Writes sums of the wallet. One that the server did not name is unknown, never zero. */
export function useMoneyFormat(): (amount?: number) => string {
  const { t, language } = useTranslation()
  return (amount) =>
    amount === undefined ? t('wallet.unknown') : moneyText(amount, 'USD', language)
}
