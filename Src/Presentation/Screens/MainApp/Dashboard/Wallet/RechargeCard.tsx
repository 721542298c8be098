import { useState } from 'react'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { useTranslation } from '@/Presentation/Translations/translator'
import { RechargeSheet } from '@/Presentation/Wallet/RechargeSheet'
import { useMoneyFormat } from '@/Presentation/Wallet/useMoneyFormat'
import type { RechargeRequest } from '@/Services/Wallet/records'
import { History } from './History'
import { RequestRow } from './RequestRow'
import { describeRecharge } from './requestTexts'
import type { Wallet } from './useWallet'

const DEFAULT_AMOUNT = 10

/** The button to recharge the person's own wallet, and earlier recharges with their status. */
export function RechargeCard({ recharges }: Wallet) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  return (
    <Card title={t('wallet.recharge.title')}>
      <SecondaryText>{t('wallet.recharge.about')}</SecondaryText>
      <CommonButton label={t('wallet.recharge.open')} onPress={() => setOpen(true)} />
      <History
        list={recharges}
        initialCount={2}
        byDay
        texts={{
          title: t('wallet.recharge.history'),
          none: t('wallet.recharge.none'),
          failed: t('wallet.recharge.notLoaded'),
        }}
        renderRow={(recharge) => <RechargeRow recharge={recharge} />}
      />
      <RechargeSheet
        visible={isOpen}
        onClose={() => setOpen(false)}
        title={t('wallet.recharge.options')}
        amount={DEFAULT_AMOUNT}
      />
    </Card>
  )
}

function RechargeRow({ recharge }: { recharge: RechargeRequest }) {
  const { t } = useTranslation()
  const formatMoney = useMoneyFormat()
  const { source, method, requestRef: reference, transactionId: transaction, status } = recharge
  const amount = formatMoney(recharge.amount)
  const usedCheckoutPage = source === 'HOSTED'
  return (
    <RequestRow
      {...describeRecharge(recharge, t)}
      isRefused={status === 'DECLINED'}
      title={
        usedCheckoutPage
          ? t('wallet.recharge.instant', { amount })
          : method
            ? t('wallet.recharge.by', { amount, method })
            : amount
      }
      lines={[
        usedCheckoutPage
          ? reference && t('wallet.recharge.reference', { reference })
          : transaction && t('wallet.recharge.transaction', { transaction }),
        t(usedCheckoutPage ? 'wallet.recharge.hosted' : 'wallet.recharge.manual'),
      ]}
    />
  )
}
