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
import { TextLine } from './Card'
import { DeviceCard } from './DeviceCard'
import { NewLoginSheet } from './NewLoginSheet'
import { PendingLoginCard } from './PendingLoginCard'
import { useDeviceSecurity } from './useDeviceSecurity'

type Row =
  | { kind: 'title' | 'note'; key: 'pending' | 'nonePending' | 'active' | 'noneActive' }
  | { kind: 'login'; key: string; approval: PendingDeviceApproval }
  | { kind: 'device'; key: string; device: AuthorizedDevice }

function buildRows(pendingLogins: PendingDeviceApproval[], devices: AuthorizedDevice[]): Row[] {
  const logins = pendingLogins.map(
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
function useLoginSheet(
  pendingLogins: PendingDeviceApproval[],
  params: RouteParams['DeviceSecurityScreen'],
) {
  const [openSheetToken, setOpenSheetToken] = useState<string | null>(null)
  const lastOpened = useRef<{ token: string; params: typeof params }>(undefined)
  const isLocked = useAppLocked()
  const latestPendingToken =
    params?.autoOpenLatestRequestActions === true ? pendingLogins[0]?.requestToken : undefined
  const tokenToOpen = params?.focusRequestToken ?? latestPendingToken
  useEffect(() => {
    const last = lastOpened.current
    if (isLocked || !tokenToOpen || (tokenToOpen === last?.token && params === last.params)) return
    if (!pendingLogins.some(({ requestToken }) => requestToken === tokenToOpen)) return
    lastOpened.current = { token: tokenToOpen, params }
    setOpenSheetToken(tokenToOpen)
  }, [isLocked, pendingLogins, tokenToOpen, params])
  return { openSheetToken, setOpenSheetToken, highlightedToken: params?.focusRequestToken }
}

export function DeviceSecurityScreen() {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { bottom } = useSafeAreaInsets()
  const params = useRouteParams<'DeviceSecurityScreen'>()
  const security = useDeviceSecurity(params?.focusRequestToken)
  const { lists, pending, decidedTokens, removingId, approve, deny, remove } = security
  const { openSheetToken, setOpenSheetToken, highlightedToken } = useLoginSheet(pending, params)
  const openApproval = pending.find(({ requestToken }) => requestToken === openSheetToken)
  const closeThen = (next: () => void) => () => {
    setOpenSheetToken(null)
    next()
  }

  const renderRow = (row: Row) => {
    switch (row.kind) {
      case 'title':
        return <SectionTitle text={t(`devices.${row.key}`)} />
      case 'note':
        return (
          <View style={styles.note}>
            <TextLine text={t(`devices.${row.key}`)} />
          </View>
        )
      case 'login': {
        const { requestToken } = row.approval
        return (
          <PendingLoginCard
            approval={row.approval}
            highlighted={requestToken === highlightedToken}
            busy={decidedTokens.includes(requestToken)}
            onOpen={() => setOpenSheetToken(requestToken)}
            onApprove={() => approve(requestToken)}
            onDeny={() => deny(requestToken)}
          />
        )
      }
      case 'device':
        return (
          <DeviceCard
            device={row.device}
            busy={row.device.deviceId === removingId}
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
            data={buildRows(pending, devices)}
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
        visible={openSheetToken !== null}
        approval={openApproval}
        busy={openApproval !== undefined && decidedTokens.includes(openApproval.requestToken)}
        onApprove={closeThen(() => openApproval && approve(openApproval.requestToken))}
        onDeny={closeThen(() => openApproval && deny(openApproval.requestToken))}
        onChangePassword={closeThen(() =>
          navigation.navigate('SettingsScreen', { openChangePassword: true }),
        )}
        onClose={() => setOpenSheetToken(null)}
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
