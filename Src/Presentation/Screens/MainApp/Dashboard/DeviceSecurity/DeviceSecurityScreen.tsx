import { useEffect, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { type RouteParams, useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { List } from '@/Platform/lists/List'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { Loaded } from '@/Presentation/Loading/Loaded'
import { useTranslation } from '@/Presentation/Translations/translator'
import { useAppLocked } from '@/Services/AppLock/appLock'
import type { AuthorizedDevice, PendingDeviceApproval } from '@/Services/Auth/devices'
import { Line } from './Card'
import { DeviceCard } from './DeviceCard'
import { NewLoginSheet } from './NewLoginSheet'
import { PendingLoginCard } from './PendingLoginCard'
import { useDeviceSecurity } from './useDeviceSecurity'

type Row =
  | { kind: 'title' | 'note'; key: 'pending' | 'nonePending' | 'active' | 'noneActive' }
  | { kind: 'login'; key: string; approval: PendingDeviceApproval }
  | { kind: 'device'; key: string; device: AuthorizedDevice }

function rowsOf(pending: PendingDeviceApproval[], devices: AuthorizedDevice[]): Row[] {
  const logins = pending.map(
    (approval): Row => ({ kind: 'login', key: `login ${approval.requestToken}`, approval }),
  )
  const trusted = devices.map(
    (device): Row => ({ kind: 'device', key: `device ${device.deviceId}`, device }),
  )
  return [
    { kind: 'title', key: 'pending' },
    ...(logins.length ? logins : [{ kind: 'note', key: 'nonePending' } as const]),
    { kind: 'title', key: 'active' },
    ...(trusted.length ? trusted : [{ kind: 'note', key: 'noneActive' } as const]),
  ]
}

/**
 * Opens the sheet to approve or deny the login that the route asks for. Once closed, it reopens
 * only for another login, or if the person is sent here again. Waits until the app is unlocked: the
 * sheet would cover the PIN keypad.
 */
function useSheet(pending: PendingDeviceApproval[], params: RouteParams['DeviceSecurityScreen']) {
  const [shown, setShown] = useState<string | null>(null)
  const lastOpened = useRef<{ target: string; params: typeof params }>(undefined)
  const isLocked = useAppLocked()
  const first = params?.autoOpenLatestRequestActions === true ? pending[0]?.requestToken : undefined
  const target = params?.focusRequestToken ?? first
  useEffect(() => {
    const last = lastOpened.current
    if (isLocked || !target || (target === last?.target && params === last.params)) return
    if (!pending.some(({ requestToken }) => requestToken === target)) return
    lastOpened.current = { target, params }
    setShown(target)
  }, [isLocked, pending, target, params])
  return { shown, setShown, focused: params?.focusRequestToken }
}

export function DeviceSecurityScreen() {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { bottom } = useSafeAreaInsets()
  const params = useRouteParams<'DeviceSecurityScreen'>()
  const security = useDeviceSecurity(params?.focusRequestToken)
  const { lists, pending, acting, removing, approve, deny, remove } = security
  const { shown, setShown, focused } = useSheet(pending, params)
  const subject = pending.find(({ requestToken }) => requestToken === shown)
  const closeAnd = (next: () => void) => () => {
    setShown(null)
    next()
  }

  const renderRow = (row: Row) => {
    switch (row.kind) {
      case 'title':
        return <SectionTitle text={t(`devices.${row.key}`)} />
      case 'note':
        return (
          <View style={styles.note}>
            <Line text={t(`devices.${row.key}`)} />
          </View>
        )
      case 'login': {
        const { requestToken } = row.approval
        return (
          <PendingLoginCard
            approval={row.approval}
            focused={requestToken === focused}
            busy={acting.includes(requestToken)}
            onOpen={() => setShown(requestToken)}
            onApprove={() => approve(requestToken)}
            onDeny={() => deny(requestToken)}
          />
        )
      }
      case 'device':
        return (
          <DeviceCard
            device={row.device}
            busy={row.device.deviceId === removing}
            onRemove={() => remove(row.device)}
          />
        )
    }
  }

  return (
    <ScreenFrame
      name="DeviceSecurityScreen"
      title={t('settingsScreen.security.whereLoggedIn')}
      subtitle={t('settingsScreen.security.deviceSubtitle')}
    >
      <Loaded record={lists} texts={{ failed: t('shared.somethingWentWrong') }}>
        {({ devices }) => (
          <List
            data={rowsOf(pending, devices)}
            keyOf={(row) => row.key}
            typeOf={(row) => row.kind}
            renderItem={renderRow}
            refreshing={lists.isRefreshing}
            onRefresh={lists.refresh}
            bottomSpace={bottom + 24}
          />
        )}
      </Loaded>
      <NewLoginSheet
        visible={shown !== null}
        approval={subject}
        busy={subject !== undefined && acting.includes(subject.requestToken)}
        onApprove={closeAnd(() => subject && approve(subject.requestToken))}
        onDeny={closeAnd(() => subject && deny(subject.requestToken))}
        onChangePassword={closeAnd(() =>
          navigation.navigate('SettingsScreen', { openChangePassword: true }),
        )}
        onClose={() => setShown(null)}
      />
    </ScreenFrame>
  )
}

function SectionTitle({ text }: { text: string }) {
  return (
    <CommonTypography
      role="heading"
      fontFamily="Bold"
      color="text1"
      textStyle={styles.sectionTitle}
    >
      {text}
    </CommonTypography>
  )
}

const styles = StyleSheet.create({
  sectionTitle: { marginHorizontal: 16, marginTop: 16, marginBottom: 12 },
  note: { marginHorizontal: 16, marginBottom: 12 },
})
