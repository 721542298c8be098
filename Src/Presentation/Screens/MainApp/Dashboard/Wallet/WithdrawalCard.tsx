import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { sessionDialogs } from '@/Core/Session/sessionDialogs'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { Figure, Figures } from '@/Presentation/Components/Cards/Figures'
import { Field } from '@/Presentation/Components/Form/Field'
import { MoneyField } from '@/Presentation/Components/Form/MoneyField'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { useTranslation } from '@/Presentation/Translations/translator'
import { useMoneyFormat } from '@/Presentation/Wallet/useMoneyFormat'
import { arrivedAmong, askWithdrawal } from '@/Services/Wallet/askWithdrawal'
import { payoutOf } from '@/Services/Wallet/payout'
import type { PayoutMethod, WithdrawalRequest } from '@/Services/Wallet/records'
import { History } from './History'
import { RequestRow } from './RequestRow'
import { methodDetails, methodSubtitle, methodTitle } from './requestTexts'
import type { Wallet } from './useWallet'

const LEAST = 10

interface WithdrawalCardProps {
  wallet: Wallet
  method?: PayoutMethod
}

/** Requests a payout of earnings, and lists earlier requests with their status. */
export function WithdrawalCard({ wallet, method }: WithdrawalCardProps) {
  const { t } = useTranslation()
  const { showAlert } = sessionDialogs()
  const sum = useMoneyFormat()
  const [typed, setTyped] = useState('10')
  const [note, setNote] = useState('')
  const amount = payoutOf(typed)
  const limit = wallet.earnings.value?.balance?.available
  const isPossible = amount >= LEAST && (limit === undefined || amount <= limit)
  const sayWhatArrived = (request?: WithdrawalRequest) => {
    const { label, accountNumber } = request?.payoutMethod ?? {}
    const account = label ?? accountNumber ?? t('wallet.unknown')
    const message = { amount: sum(request?.amount), account }
    void showAlert(t('wallet.withdrawal.earlier'), t('wallet.withdrawal.earlierMessage', message))
  }
  const { rows } = wallet.withdrawals
  useEffect(() => {
    const arrived = arrivedAmong(rows)
    if (arrived) sayWhatArrived(arrived)
  })

  const submit = useSubmit({
    values: { typed, method: method?.id },
    check() {
      return {
        amount:
          limit === undefined
            ? t('wallet.withdrawal.limitUnknown')
            : !isPossible && t('wallet.withdrawal.amountWrong', { limit: sum(limit) }),
        method: !method && t('wallet.withdrawal.methodMissing'),
      }
    },
    send: () =>
      askWithdrawal({
        amount,
        payoutMethodId: method?.id ?? '',
        note: note.trim() || undefined,
      }),
    async done({ request, isEarlier }) {
      if (!isEarlier) setNote('')
      const { earnings, withdrawals, transactions } = wallet
      await Promise.all([earnings, withdrawals, transactions].map((part) => part.refresh()))
      if (isEarlier) return sayWhatArrived(request)
      void showAlert(t('wallet.withdrawal.sent'), t('wallet.withdrawal.sentMessage'))
    },
    failed(why, { isUnclear }) {
      // Reload the balance: the money may have been withdrawn, by this try or on another phone.
      void wallet.reload()
      if (!isUnclear) return void showAlert(t('wallet.withdrawal.failure'), why)
      void showAlert(t('wallet.withdrawal.unclearTitle'), t('wallet.withdrawal.unclear'))
    },
  })

  const account = method && `${methodTitle(method, t)} · ${methodSubtitle(method)}`
  const details = method ? methodDetails(method, t) : ''
  return (
    <Card title={t('wallet.withdrawal.title')}>
      <SecondaryText>{t('wallet.withdrawal.about')}</SecondaryText>
      <View style={styles.form}>
        <MoneyField
          label={t('wallet.withdrawal.amount')}
          currency="$"
          keyboardType="number-pad"
          {...submit.field('amount')}
          value={typed}
          onChangeText={setTyped}
        />
        <TextField
          label={t('wallet.withdrawal.note')}
          autoCapitalize="sentences"
          autoCorrect
          value={note}
          onChangeText={setNote}
        />
        <Field label={t('wallet.withdrawal.method')} {...submit.field('method')}>
          <SecondaryText>{account ?? t('wallet.withdrawal.noMethod')}</SecondaryText>
          {details !== '' && <SecondaryText>{details}</SecondaryText>}
        </Field>
        {isPossible && (
          <Figures>
            <Figure label={t('wallet.withdrawal.goesOut')} value={sum(amount)} />
          </Figures>
        )}
        <CommonButton
          variant="outline"
          label={t('wallet.withdrawal.send')}
          loading={submit.busy}
          onPress={submit.press}
        />
      </View>
      <History
        list={wallet.withdrawals}
        first={2}
        byDay
        texts={{
          title: t('wallet.withdrawal.history'),
          none: t('wallet.withdrawal.none'),
          failed: t('wallet.withdrawal.notLoaded'),
        }}
        renderRow={(request) => <WithdrawalRow request={request} />}
      />
    </Card>
  )
}

function WithdrawalRow({ request }: { request: WithdrawalRequest }) {
  const { t } = useTranslation()
  const sum = useMoneyFormat()
  const { payoutMethod, requestRef: reference, adminNote, status } = request
  const { label: method, accountNumber: account } = payoutMethod ?? {}
  const [amount, net] = [sum(request.amount), sum(request.netAmount)]
  return (
    <RequestRow
      title={method ? t('wallet.withdrawal.to', { amount, method }) : amount}
      lines={[
        account
          ? t('wallet.withdrawal.netTo', { amount: net, account })
          : t('wallet.withdrawal.net', { amount: net }),
        reference && t('wallet.recharge.reference', { reference }),
      ]}
      status={status}
      note={adminNote}
      isBadNews={status === 'REJECTED' || status === 'CANCELLED'}
    />
  )
}

const styles = StyleSheet.create({ form: { gap: 16, paddingBottom: 8 } })
