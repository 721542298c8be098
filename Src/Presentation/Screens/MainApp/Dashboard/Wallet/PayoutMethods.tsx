import { type Dispatch, type SetStateAction, useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import type { Id } from '@/Core/types'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { Badge } from '@/Presentation/Components/Cards/Badge'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { joinTexts } from '@/Presentation/Components/Texts/joinTexts'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { notifyWalletChange } from '@/Presentation/Wallet/useRefetchOnWalletChange'
import type { PayoutMethod } from '@/Services/Wallet/records'
import { fetchWalletOverview, removeWalletPayoutMethod } from '@/Services/Wallet/wallet'
import { PayoutMethodForm } from './PayoutMethodForm'
import { methodDetails, methodSubtitle, methodTitle } from './requestTexts'
import type { Wallet } from './useWallet'

interface PayoutMethodsProps {
  wallet: Wallet
  chosenMethod?: PayoutMethod
  onChoose: Dispatch<SetStateAction<Id | undefined>>
}

/** The accounts to which earnings can be paid, to choose, add or remove one. */
export function PayoutMethods({ wallet, chosenMethod, onChoose }: PayoutMethodsProps) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  const { overview } = wallet
  const methods = overview.value?.methods
  return (
    <Card
      title={t('wallet.methods.title')}
      end={
        <SmallButton
          label={t(isOpen ? 'wallet.methods.close' : 'wallet.methods.add')}
          onPress={() => setOpen(!isOpen)}
        />
      }
    >
      {methods?.length === 0 && !isOpen && (
        <SecondaryText>{t('wallet.methods.none')}</SecondaryText>
      )}
      {methods && methods.length > 0 && (
        <View role="radiogroup" aria-label={t('wallet.methods.title')} style={styles.methods}>
          {methods.map((method) => (
            <MethodRow
              key={method.id}
              method={method}
              isChosen={method.id === chosenMethod?.id}
              onPress={() => onChoose(method.id)}
              onRemoved={() => {
                overview.change((prev) => ({
                  ...prev,
                  methods: prev.methods.filter(({ id }) => id !== method.id),
                }))
                onChoose((prev) => (prev === method.id ? undefined : prev))
                return notifyWalletChange('settings')
              }}
            />
          ))}
        </View>
      )}
      {/* Hidden instead of unmounted: the closed form keeps what was typed. */}
      <View style={!isOpen && styles.hidden}>
        <PayoutMethodForm wallet={wallet} onSaved={() => setOpen(false)} />
      </View>
    </Card>
  )
}

interface MethodRowProps {
  method: PayoutMethod
  isChosen: boolean
  onPress(): void
  onRemoved(): Promise<void>
}

function MethodRow({ method, isChosen, onPress, onRemoved }: MethodRowProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const title = methodTitle(method, t)
  const details = methodDetails(method, t)
  const remove = useSubmit({
    async send() {
      await removeWalletPayoutMethod(method.id)
      return true
    },
    async findResult() {
      const { methods } = await fetchWalletOverview({ limit: 1 })
      return !methods.some(({ id }) => id === method.id) || undefined
    },
    onSuccess: onRemoved,
    failureTitle: t('wallet.methods.notRemoved'),
  })
  return (
    <View
      style={[
        styles.method,
        { borderColor: isChosen ? palette.primary : palette.line },
        isChosen && { backgroundColor: `${palette.primary}14` },
      ]}
    >
      <Pressable
        role="radio"
        aria-checked={isChosen}
        accessibilityLabel={joinTexts(
          title,
          method.isDefault && t('wallet.methods.default'),
          methodSubtitle(method),
          details,
        )}
        onPress={onPress}
        style={({ pressed }) => [styles.texts, pressed && styles.pressed]}
      >
        <View style={styles.line}>
          <CommonTypography fontFamily="Bold" numberOfLines={1} textStyle={styles.shrinks}>
            {title}
          </CommonTypography>
          {method.isDefault && <Badge text={t('wallet.methods.default')} />}
        </View>
        <CommonTypography variant="semiRegular">{methodSubtitle(method)}</CommonTypography>
        {details !== '' && (
          <CommonTypography variant="small" color="secondaryContent">
            {details}
          </CommonTypography>
        )}
      </Pressable>
      <RoundButton
        icon="trash-outline"
        label={t('wallet.methods.remove', { name: title })}
        color="errorText"
        busy={remove.busy}
        onPress={remove.press}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  methods: { gap: 10 },
  method: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingLeft: 12,
    borderWidth: 1,
    borderRadius: 12,
  },
  texts: { flex: 1, gap: 3, paddingVertical: 12 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  shrinks: { flexShrink: 1 },
  hidden: { display: 'none' },
  pressed: { opacity: 0.6 },
})
