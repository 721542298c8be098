import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { SecondaryText } from '@/Presentation/Components/Cards/Card'
import { ChipsField } from '@/Presentation/Components/Form/ChipsField'
import { PhoneField } from '@/Presentation/Components/Form/PhoneField'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { useTranslation } from '@/Presentation/Translations/translator'
import { notifyWalletChange } from '@/Presentation/Wallet/useRefetchOnWalletChange'
import { addPayoutMethod } from '@/Services/Wallet/addPayoutMethod'
import type { NewPayoutMethod, PayoutType } from '@/Services/Wallet/records'
import { typeName } from './requestTexts'
import type { Wallet } from './useWallet'

const TYPES: readonly PayoutType[] = ['BKASH', 'NAGAD', 'ROCKET', 'BANK']

const EMPTY = {
  type: 'BKASH' as PayoutType,
  label: '',
  accountName: '',
  accountNumber: '',
  bankName: '',
  branchName: '',
  routingNumber: '',
  district: '',
}

type Form = typeof EMPTY

/** The account to save, with only the fields that its type has. */
function toPayoutMethod({ type, ...fields }: Form, isDefault: boolean): NewPayoutMethod {
  const [label, accountName, accountNumber = '', bankName, branchName, routingNumber, district] = [
    fields.label,
    fields.accountName,
    fields.accountNumber,
    fields.bankName,
    fields.branchName,
    fields.routingNumber,
    fields.district,
  ].map((value) => value.trim())
  return {
    type,
    label: label || undefined,
    accountName: accountName || undefined,
    accountNumber,
    isDefault,
    ...(type === 'BANK'
      ? { bankName, branchName, routingNumber, district }
      : { providerName: type }),
  }
}

/** Adds an account to which earnings can be paid. */
export function PayoutMethodForm({ wallet, onSaved }: { wallet: Wallet; onSaved(): void }) {
  const { t } = useTranslation()
  const [form, setForm] = useState(EMPTY)
  const edit = (fields: Partial<Form>) => setForm((previous) => ({ ...previous, ...fields }))
  const isBank = form.type === 'BANK'
  const method = toPayoutMethod(form, wallet.overview.value?.methods.length === 0)

  const submit = useSubmit({
    values: form,
    validate: () => ({ accountNumber: !method.accountNumber && t('wallet.methods.missing') }),
    send: () => addPayoutMethod(method),
    onSuccess() {
      setForm(EMPTY)
      onSaved()
      return notifyWalletChange('settings')
    },
    failureTitle: t('wallet.methods.notSaved'),
    unknownOutcomeDialog: [t('shared.unclear'), t('shared.tryAgainSafely')],
  })

  return (
    <View style={styles.form}>
      <ChipsField
        label={t('wallet.methods.type')}
        options={TYPES.map((value) => ({ value, text: typeName(value, t) }))}
        chosen={form.type}
        onChoose={(type) => edit({ type })}
      />
      <TextField
        label={t(isBank ? 'wallet.methods.bankLabel' : 'wallet.methods.label')}
        autoCapitalize="sentences"
        value={form.label}
        onChangeText={(label) => edit({ label })}
      />
      <TextField
        label={t(isBank ? 'wallet.methods.bankAccountName' : 'wallet.methods.accountName')}
        autoCapitalize="words"
        value={form.accountName}
        onChangeText={(accountName) => edit({ accountName })}
      />
      <PhoneField
        label={t(isBank ? 'wallet.methods.bankAccountNumber' : 'wallet.methods.accountNumber')}
        required
        {...submit.field('accountNumber')}
        value={form.accountNumber}
        onChangeText={(accountNumber) => edit({ accountNumber })}
      />
      {isBank && (
        <>
          <TextField
            label={t('wallet.methods.bankName')}
            autoCapitalize="words"
            value={form.bankName}
            onChangeText={(bankName) => edit({ bankName })}
          />
          <TextField
            label={t('wallet.methods.branchName')}
            autoCapitalize="words"
            value={form.branchName}
            onChangeText={(branchName) => edit({ branchName })}
          />
          <PhoneField
            label={t('wallet.methods.routingNumber')}
            keyboardType="number-pad"
            value={form.routingNumber}
            onChangeText={(routingNumber) => edit({ routingNumber })}
          />
          <TextField
            label={t('wallet.methods.district')}
            autoCapitalize="words"
            value={form.district}
            onChangeText={(district) => edit({ district })}
          />
          <SecondaryText>{t('wallet.methods.bankHint')}</SecondaryText>
        </>
      )}
      <CommonButton
        variant="outline"
        label={t('wallet.methods.save')}
        loading={submit.busy}
        onPress={submit.press}
      />
    </View>
  )
}

const styles = StyleSheet.create({ form: { gap: 16 } })
