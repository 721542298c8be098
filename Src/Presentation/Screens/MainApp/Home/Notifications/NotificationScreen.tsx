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
  buildSectionRows,
  keyOfRow,
  type ListedNotification,
  type NotificationListRow,
} from './notificationRows'
import { openNotification } from './openNotification'
import { useNotifications } from './useNotifications'

export function NotificationScreen() {
  useHideTabBarOnFocus()
  const { t } = useTranslation()
  const { bottom } = useSafeAreaInsets()
  const heightForRows = useSheetHeight()
  const { list, updateRows, retryMarking, markRead, remove } = useNotifications()
  const [menuNotification, setMenuNotification] = useState<ListedNotification>()
  const closeMenu = () => setMenuNotification(undefined)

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
          markRead(notification)
          openNotification(notification)
        }}
        onMenu={() => setMenuNotification(notification)}
      >
        <NotificationAnswer notification={notification} updateRows={updateRows} />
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
          busy={list.phase === 'refreshing' && !list.isSilentRefresh}
          onPress={list.refresh}
        />
      }
    >
      <PagedList
        list={{ ...list, rows: buildSectionRows(list.rows), keyOf: keyOfRow }}
        typeOf={({ kind }) => kind}
        texts={{ none: t('notificationScreen.empty'), failed: t('notificationScreen.failed') }}
        placeholder={<Spinner text={t('notificationScreen.loading')} />}
        renderItem={renderItem}
        bottomSpace={bottom + 16}
        header={
          retryMarking && (
            <RetryLine text={t('notificationScreen.notMarked')} onRetry={retryMarking} />
          )
        }
      />
      <Sheet
        visible={menuNotification !== undefined}
        onClose={closeMenu}
        title={t('notificationScreen.more')}
        heights={[heightForRows(2)]}
      >
        <SheetRow
          icon="trash-outline"
          label={t('notificationScreen.delete')}
          isDangerous
          onPress={() => {
            closeMenu()
            if (menuNotification) void remove(menuNotification)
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
