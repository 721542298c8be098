import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { dialogsUntilSignOut } from '@/Core/Session/dialogsUntilSignOut'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { Figure, Figures } from '@/Presentation/Components/Cards/Figures'
import { Field } from '@/Presentation/Components/Form/Field'
import { MoneyField } from '@/Presentation/Components/Form/MoneyField'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { useTranslation } from '@/Presentation/Translations/translator'
import { useMoneyFormat } from '@/Presentation/Wallet/useMoneyFormat'
import { notifyWalletChange } from '@/Presentation/Wallet/useRefetchOnWalletChange'
import { parsePayoutAmount } from '@/Services/Wallet/payout'
import type { PayoutMethod, WithdrawalRequest } from '@/Services/Wallet/records'
import { findLostRequest, requestWithdrawal } from '@/Services/Wallet/requestWithdrawal'
import { History } from './History'
import { RequestRow } from './RequestRow'
import { methodDetails, methodSubtitle, methodTitle } from './requestTexts'
import type { Wallet } from './useWallet'

const MIN_AMOUNT = 10

interface WithdrawalCardProps {
  wallet: Wallet
  method?: PayoutMethod
}

/** Requests a payout of earnings, and lists earlier requests with their status. */
export function WithdrawalCard({ wallet, method }: WithdrawalCardProps) {
  const { t } = useTranslation()
  const { showAlert } = dialogsUntilSignOut()
  const formatMoney = useMoneyFormat()
  const [input, setInput] = useState('10')
  const [note, setNote] = useState('')
  const amount = parsePayoutAmount(input)
  const limit = wallet.earnings.value?.balance?.available
  const isPossible = amount >= MIN_AMOUNT && (limit === undefined || amount <= limit)
  const showEarlierRequest = (request?: WithdrawalRequest) => {
    const { label, accountNumber } = request?.payoutMethod ?? {}
    const account = label ?? accountNumber ?? t('wallet.unknown')
    const message = { amount: formatMoney(request?.amount), account }
    void showAlert(t('wallet.withdrawal.earlier'), t('wallet.withdrawal.earlierMessage', message))
  }
  const { rows } = wallet.withdrawals
  useEffect(() => {
    const earlierRequest = findLostRequest(rows)
    if (earlierRequest) showEarlierRequest(earlierRequest)
  })

  const submit = useSubmit({
    values: { input, method: method?.id },
    validate() {
      return {
        amount:
          limit === undefined
            ? t('wallet.withdrawal.limitUnknown')
            : !isPossible && t('wallet.withdrawal.amountWrong', { limit: formatMoney(limit) }),
        method: !method && t('wallet.withdrawal.methodMissing'),
      }
    },
    send: () =>
      requestWithdrawal({
        amount,
        payoutMethodId: method?.id ?? '',
        note: note.trim() || undefined,
      }),
    onSuccess({ request, isEarlier }) {
      if (isEarlier) showEarlierRequest(request)
      else {
        setNote('')
        void showAlert(t('wallet.withdrawal.sent'), t('wallet.withdrawal.sentMessage'))
      }
      // Keeps the button busy until the new balance is shown.
      return notifyWalletChange()
    },
    onFailure(reason, { isOutcomeUnknown }) {
      // Reload the balance: the money may have been withdrawn, by this try or on another phone.
      void notifyWalletChange()
      if (!isOutcomeUnknown) return void showAlert(t('wallet.withdrawal.failure'), reason)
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
          value={input}
          onChangeText={setInput}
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
            <Figure label={t('wallet.withdrawal.goesOut')} value={formatMoney(amount)} />
          </Figures>
        )}
        <CommonButton
          variant="outline"
          label={t('wallet.withdrawal.send')}
          // Busy during any reload: the balance may be from before a payout that was just requested.
          loading={submit.busy || wallet.earnings.isRefreshing}
          onPress={submit.press}
        />
      </View>
      <History
        list={wallet.withdrawals}
        initialCount={2}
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
  const formatMoney = useMoneyFormat()
  const { payoutMethod, requestRef: reference, adminNote, status } = request
  const { label: method, accountNumber: account } = payoutMethod ?? {}
  const [amount, netAmount] = [formatMoney(request.amount), formatMoney(request.netAmount)]
  return (
    <RequestRow
      title={method ? t('wallet.withdrawal.to', { amount, method }) : amount}
      lines={[
        account
          ? t('wallet.withdrawal.netTo', { amount: netAmount, account })
          : t('wallet.withdrawal.net', { amount: netAmount }),
        reference && t('wallet.recharge.reference', { reference }),
      ]}
      status={status}
      note={adminNote}
      isRefused={status === 'REJECTED' || status === 'CANCELLED'}
    />
  )
}

const styles = StyleSheet.create({ form: { gap: 16, paddingBottom: 8 } })
