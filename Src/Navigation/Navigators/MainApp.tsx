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
const recorderScreen = lazyScreen(() => import('./AddPostStack'), 'AddPostStack')
const dashboardScreen = lazyScreen(() => import('./DashboardStack'), 'DashboardStack')

const FOCUSED_COLOUR = '#FF4e8c'
const HIDDEN_BAR = { display: 'none' } as const

/** The icon of a tab. Without `tints` it keeps the colours of the picture. */
const tabIcon =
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

const iconSize = { width: 24, height: 24 }

/** Whether a tab shows one of `names`. `defaultName`: what it shows until its stack has a state. */
const isShowing = (route: RouteProp<RouteParams>, defaultName: RouteName, ...names: RouteName[]) =>
  (names as string[]).includes(getFocusedRouteNameFromRoute(route) ?? defaultName)

export function MainApp() {
  const { t } = useTranslation()
  const palette = useDravikTheme()
  const [feelsTabFocused, setFeelsTabFocused] = useState(false)

  const barStyle = useTabBarStyle()
  const blackBar = { ...barStyle, backgroundColor: '#000000' }
  const currentBar = feelsTabFocused ? blackBar : barStyle
  const tints = {
    focused: FOCUSED_COLOUR,
    unfocused: feelsTabFocused ? 'white' : palette.primaryContent,
  }

  return (
    <Tab.Navigator
      screenOptions={{ tabBarStyle: currentBar }}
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
          tabBarIcon: tabIcon(IC_HOME, iconSize, tints),
          tabBarAccessibilityLabel: t('navigation.tabs.home'),
        }}
        listeners={({ navigation, route }) => ({
          tabPress: () => {
            if (!navigation.isFocused() || !isShowing(route, 'FeedScreen', 'FeedScreen')) return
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
          tabBarIcon: tabIcon(IC_FEELS, iconSize, {
            focused: '#FFFFFF',
            unfocused: palette.dark ? '#FFFFFF' : '#000000',
          }),
          tabBarAccessibilityLabel: t('navigation.tabs.shortVideos'),
          tabBarStyle: blackBar,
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
        getComponent={recorderScreen}
        options={{
          tabBarIcon: tabIcon(IC_ADD_Feels, { width: 44, height: 32 }),
          tabBarAccessibilityLabel: t('navigation.tabs.newShortVideo'),
          tabBarStyle: HIDDEN_BAR,
        }}
        listeners={({ navigation, route }) => ({
          tabPress: (press) => {
            if (!isShowing(route, 'AddPostScreen', 'AddPostScreen')) return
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
          tabBarIcon: tabIcon(IC_CONTEST, { width: 28, height: 28 }, tints),
          tabBarAccessibilityLabel: t('navigation.tabs.contests'),
          tabBarStyle: isShowing(
            route,
            'ContestListScreen',
            'ContestDetailsScreen',
            'CreateContestScreen',
          )
            ? HIDDEN_BAR
            : currentBar,
        })}
      />
      <Tab.Screen
        name="DashboardStack"
        getComponent={dashboardScreen}
        options={({ route }) => ({
          tabBarIcon: tabIcon(IC_PROFIlE, iconSize, tints),
          tabBarAccessibilityLabel: t('navigation.tabs.profile'),
          tabBarStyle: isShowing(route, 'ProfileScreen', 'WebViewScreen') ? HIDDEN_BAR : currentBar,
        })}
      />
    </Tab.Navigator>
  )
}
