import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { Sheet } from '@/Platform/dialogs/Sheet'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { SheetRow, useSheetHeight } from '@/Presentation/Components/Rows/SheetRow'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useHideTabBarOnFocus } from '@/Presentation/Hooks/useHideTabBarOnFocus'
import { RetryLine } from '@/Presentation/Loading/LoadNotice'
import { PagedList, Spinner } from '@/Presentation/Loading/PagedList'
import { useTranslation } from '@/Presentation/Translations/translator'
import { isAboutCampaign } from '@/Services/Notifications/notification'
import { CampaignNotice } from './CampaignNotice'
import { NotificationAnswer } from './NotificationAnswer'
import { NotificationRow } from './NotificationRow'
import {
  keyOfRow,
  type ListedNotification,
  type NotificationListRow,
  rowsOf,
} from './notificationRows'
import { openNotification } from './openNotification'
import { useNotifications } from './useNotifications'

export function NotificationScreen() {
  useHideTabBarOnFocus()
  const { t } = useTranslation()
  const { bottom } = useSafeAreaInsets()
  const stopFor = useSheetHeight()
  const { list, changeRows, markAgain, read, remove } = useNotifications()
  const [chosen, setChosen] = useState<ListedNotification>()
  const closeMenu = () => setChosen(undefined)

  const renderItem = (row: NotificationListRow) => {
    if (row.kind === 'title') {
      return (
        <CommonTypography role="heading" fontFamily="Bold" textStyle={styles.title}>
          {t(`notificationScreen.sections.${row.section}`)}
        </CommonTypography>
      )
    }
    const { notification } = row
    const Row = isAboutCampaign(notification) ? CampaignNotice : NotificationRow
    return (
      <Row
        notification={notification}
        onPress={() => {
          read(notification)
          openNotification(notification)
        }}
        onMenu={() => setChosen(notification)}
      >
        <NotificationAnswer notification={notification} onAnswered={changeRows} />
      </Row>
    )
  }

  return (
    <ScreenFrame
      name="NotificationScreen"
      title={t('notificationScreen.title')}
      end={
        <RoundButton
          icon="refresh"
          label={t('notificationScreen.reload')}
          size={48}
          busy={list.phase === 'refreshing' && !list.isQuiet}
          onPress={list.refresh}
        />
      }
    >
      <PagedList
        list={{ ...list, rows: rowsOf(list.rows), keyOf: keyOfRow }}
        typeOf={({ kind }) => kind}
        texts={{ none: t('notificationScreen.empty'), failed: t('notificationScreen.failed') }}
        placeholder={<Spinner text={t('notificationScreen.loading')} />}
        renderItem={renderItem}
        bottomSpace={bottom + 16}
        header={
          markAgain && <RetryLine text={t('notificationScreen.notMarked')} onRetry={markAgain} />
        }
      />
      <Sheet
        visible={chosen !== undefined}
        onClose={closeMenu}
        title={t('notificationScreen.more')}
        stops={[stopFor(2)]}
      >
        <SheetRow
          icon="trash-outline"
          label={t('notificationScreen.delete')}
          isDangerous
          onPress={() => {
            closeMenu()
            if (chosen) void remove(chosen)
          }}
        />
        <SheetRow icon="close" label={t('notificationScreen.cancel')} onPress={closeMenu} />
      </Sheet>
    </ScreenFrame>
  )
}

const styles = StyleSheet.create({
  title: { paddingHorizontal: 16, paddingTop: 18, paddingBottom: 8 },
})
