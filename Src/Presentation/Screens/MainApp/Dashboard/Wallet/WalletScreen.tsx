import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import type { Id } from '@/Core/types'
import { FormScroll } from '@/Platform/touch/keyboard'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { Card } from '@/Presentation/Components/Cards/Card'
import { ChoiceChips } from '@/Presentation/Components/Choices/ChoiceChips'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { useHideTabBarOnFocus } from '@/Presentation/Hooks/useHideTabBarOnFocus'
import { Loaded } from '@/Presentation/Loading/Loaded'
import { RetryLine } from '@/Presentation/Loading/LoadNotice'
import { useTranslation } from '@/Presentation/Translations/translator'
import { BalanceCard } from './BalanceCard'
import { History } from './History'
import { MonetizationCard } from './MonetizationCard'
import { PayoutMethods } from './PayoutMethods'
import { RechargeCard } from './RechargeCard'
import { TransactionRow } from './TransactionRow'
import { FILTERS, useWallet, type Wallet } from './useWallet'
import { WithdrawalCard } from './WithdrawalCard'

/** The wallet of the person, or of the page that they act as. */
export function WalletScreen() {
  useHideTabBarOnFocus()
  const { t } = useTranslation()
  const { bottom } = useSafeAreaInsets()
  const { page } = useActor()
  const wallet = useWallet()
  const { isPage, overview, earnings, reload } = wallet
  const isRefreshing = overview.isRefreshing
  return (
    <ScreenFrame
      name="WalletScreen"
      background="cards"
      title={t(isPage ? 'wallet.pageTitle' : 'wallet.title')}
      subtitle={page?.name}
      end={
        <RoundButton
          icon="refresh"
          label={t('wallet.reload')}
          size={48}
          busy={isRefreshing}
          onPress={reload}
        />
      }
    >
      <Loaded
        record={overview}
        onRetry={reload}
        texts={{
          failed: t('wallet.notLoaded'),
          outOfDate: t('wallet.notLoaded'),
          none: t('wallet.noRight'),
          whyNone: t('wallet.noRightMessage'),
          icon: 'lock-closed-outline',
        }}
      >
        {() => (
          <FormScroll
            refreshing={isRefreshing}
            onRefresh={reload}
            contentContainerStyle={[styles.page, { paddingBottom: bottom + 24 }]}
          >
            {!overview.problem && earnings.problem && (
              <RetryLine text={t('wallet.notLoaded')} onRetry={reload} />
            )}
            <BalanceCard {...wallet} />
            <MonetizationCard {...wallet} />
            <RechargeCard {...wallet} />
            {!isPage && <Payouts wallet={wallet} />}
            <Transactions {...wallet} />
          </FormScroll>
        )}
      </Loaded>
    </ScreenFrame>
  )
}

/** The accounts for payouts, and the form to withdraw earnings. */
function Payouts({ wallet }: { wallet: Wallet }) {
  const [chosenId, setChosenId] = useState<Id>()
  const methods = wallet.overview.value?.methods ?? []
  const defaultMethod = methods.find(({ isDefault }) => isDefault) ?? methods[0]
  // Preselect only if none is chosen: a reload must not replace the account that the person sees.
  if (chosenId === undefined && defaultMethod) setChosenId(defaultMethod.id)
  const chosenMethod = methods.find(({ id }) => id === chosenId)
  return (
    <>
      <PayoutMethods wallet={wallet} chosenMethod={chosenMethod} onChoose={setChosenId} />
      <WithdrawalCard wallet={wallet} method={chosenMethod} />
    </>
  )
}

function Transactions({ transactions, filter, setFilter }: Wallet) {
  const { t } = useTranslation()
  const title = t('wallet.transactions.title')
  return (
    <Card title={title}>
      <ChoiceChips
        label={title}
        isSmall
        options={FILTERS.map((value) => ({ value, text: t(`wallet.transactions.tabs.${value}`) }))}
        chosen={filter}
        onChoose={setFilter}
      />
      <History
        list={transactions}
        texts={{
          title,
          none: t('wallet.transactions.none'),
          failed: t('wallet.transactions.notLoaded'),
        }}
        renderRow={(transaction) => <TransactionRow transaction={transaction} />}
      />
    </Card>
  )
}

const styles = StyleSheet.create({ page: { gap: 12, padding: 16 } })
