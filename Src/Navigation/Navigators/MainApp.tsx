import { getFocusedRouteNameFromRoute, type RouteProp } from '@react-navigation/native'
import { useState } from 'react'
import { rememberTab } from '@/Core/Navigation/lastTab'
import type { RouteName, RouteParams } from '@/Core/Navigation/routes'
import { Picture } from '@/Platform/photos/Picture'
import type { PackagedPicture } from '@/Platform/photos/Picture.types'
import {
  IC_ADD_Feels,
  IC_CONTEST,
  IC_FEELS,
  IC_HOME,
  IC_PROFIlE,
} from '@/Presentation/Assets/images'
import { useTabBarStyle } from '@/Presentation/Hooks/useHideTabBarOnFocus'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { ContestScreen } from './ContestScreen'
import { FeedStack } from './FeedStack'
import { lazyScreen } from './lazyScreen'
import { createTabs } from './tabs'

const Tab = createTabs<RouteParams>()

const dodarScreen = lazyScreen(
  () => import('@/Presentation/Screens/MainApp/Dodar/FeelsScreen'),
  'FeelsScreen',
)
const recorder = lazyScreen(() => import('./AddPostStack'), 'AddPostStack')
const ownProfile = lazyScreen(() => import('./DashboardStack'), 'DashboardStack')

const FOCUSED = '#FF4e8c'
const HIDDEN = { display: 'none' } as const

/** The icon of a tab. Without `tints` it keeps the colours of the picture. */
const icon =
  (
    source: PackagedPicture,
    size: { width: number; height: number },
    tints?: { focused: string; unfocused: string },
  ) =>
  ({ focused }: { focused: boolean }) => (
    <Picture
      source={source}
      tint={tints && (focused ? tints.focused : tints.unfocused)}
      fit="contain"
      style={size}
    />
  )

const small = { width: 24, height: 24 }

/** Whether a tab shows one of `names`. `first`: the screen it shows until its stack has a state. */
const shows = (route: RouteProp<RouteParams>, first: RouteName, ...names: RouteName[]) =>
  (names as string[]).includes(getFocusedRouteNameFromRoute(route) ?? first)

export function MainApp() {
  const { t } = useTranslation()
  const palette = useDravikTheme()
  const [feelsTabFocused, setFeelsTabFocused] = useState(false)

  const visible = useTabBarStyle()
  const black = { ...visible, backgroundColor: '#000000' }
  const usual = feelsTabFocused ? black : visible
  const tints = {
    focused: FOCUSED,
    unfocused: feelsTabFocused ? 'white' : palette.primaryContent,
  }

  return (
    <Tab.Navigator
      screenOptions={{ tabBarStyle: usual }}
      screenListeners={({ route }) => ({
        focus() {
          rememberTab(route.name)
          setFeelsTabFocused(route.name === 'FeelsStack')
        },
      })}
    >
      <Tab.Screen
        name="FeedStack"
        getComponent={() => FeedStack}
        options={{
          tabBarIcon: icon(IC_HOME, small, tints),
          tabBarAccessibilityLabel: t('navigation.tabs.home'),
        }}
        listeners={({ navigation, route }) => ({
          tabPress: () => {
            if (!navigation.isFocused() || !shows(route, 'FeedScreen', 'FeedScreen')) return
            navigation.navigate('FeedStack', {
              screen: 'FeedScreen',
              params: { refreshTrigger: Date.now() },
            })
          },
        })}
      />
      <Tab.Screen
        name="FeelsStack"
        getComponent={dodarScreen}
        options={{
          tabBarIcon: icon(IC_FEELS, small, {
            focused: '#FFFFFF',
            unfocused: palette.dark ? '#FFFFFF' : '#000000',
          }),
          tabBarAccessibilityLabel: t('navigation.tabs.shortVideos'),
          tabBarStyle: black,
        }}
        listeners={({ navigation }) => ({
          tabPress: () => {
            if (!navigation.isFocused()) return
            navigation.navigate('FeelsStack', { refreshTrigger: Date.now() })
          },
        })}
      />
      <Tab.Screen
        name="CreateFeelsStack"
        getComponent={recorder}
        options={{
          tabBarIcon: icon(IC_ADD_Feels, { width: 44, height: 32 }),
          tabBarAccessibilityLabel: t('navigation.tabs.newShortVideo'),
          tabBarStyle: HIDDEN,
        }}
        listeners={({ navigation, route }) => ({
          tabPress: (press) => {
            if (!shows(route, 'AddPostScreen', 'AddPostScreen')) return
            // Opens the recorder without its old parameters: they may make the video an entry for a
            // contest.
            press.preventDefault()
            navigation.navigate('CreateFeelsStack', { screen: 'AddPostScreen' })
          },
        })}
      />
      <Tab.Screen
        name="ContestStack"
        getComponent={() => ContestScreen}
        options={({ route }) => ({
          tabBarIcon: icon(IC_CONTEST, { width: 28, height: 28 }, tints),
          tabBarAccessibilityLabel: t('navigation.tabs.contests'),
          tabBarStyle: shows(
            route,
            'ContestListScreen',
            'ContestDetailsScreen',
            'CreateContestScreen',
          )
            ? HIDDEN
            : usual,
        })}
      />
      <Tab.Screen
        name="DashboardStack"
        getComponent={ownProfile}
        options={({ route }) => ({
          tabBarIcon: icon(IC_PROFIlE, small, tints),
          tabBarAccessibilityLabel: t('navigation.tabs.profile'),
          tabBarStyle: shows(route, 'ProfileScreen', 'WebViewScreen') ? HIDDEN : usual,
        })}
      />
    </Tab.Navigator>
  )
}
