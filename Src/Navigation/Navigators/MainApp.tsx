import { createBottomTabNavigator } from '@react-navigation/bottom-tabs'
import { getFocusedRouteNameFromRoute, type RouteProp } from '@react-navigation/native'
import { useState } from 'react'
import { Image, type ImageSourcePropType } from 'react-native'
import type { RouteName, RouteParams } from '@/Core/Navigation/routes'
import {
  IC_ADD_Feels,
  IC_CONTEST,
  IC_FEELS,
  IC_HOME,
  IC_PROFIlE,
} from '@/Presentation/Assets/images'
import { useTabBarStyle } from '@/Presentation/Hooks/useHideTabBarOnFocus'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { PlaceholderScreen } from '../PlaceholderScreen'
import { AddPostStack } from './AddPostStack'
import { ContestScreen } from './ContestScreen'
import { DashboardStack } from './DashboardStack'
import { FeedStack } from './FeedStack'

const Tab = createBottomTabNavigator<RouteParams>()

const FOCUSED = '#FF4e8c'
const HIDDEN = { display: 'none' } as const

const icon =
  (source: ImageSourcePropType, size: { width: number; height: number }, isTinted = true) =>
  ({ color }: { color: string }) => (
    <Image
      source={source}
      style={[size, isTinted && { tintColor: color as string }]}
      resizeMode="contain"
    />
  )

const small = { width: 24, height: 24 }

/** Whether the stack of a tab shows one of these screens; its first screen until it reports one. */
const shows = (route: RouteProp<RouteParams>, first: RouteName, ...names: RouteName[]) =>
  (names as string[]).includes(getFocusedRouteNameFromRoute(route) ?? first)

export function MainApp() {
  const palette = useDravikTheme()
  const [feelsTabFocused, setFeelsTabFocused] = useState(false)

  const visible = useTabBarStyle()
  const black = { ...visible, backgroundColor: '#000000' }
  const usual = feelsTabFocused ? black : visible
  const unfocused = feelsTabFocused ? 'white' : palette.primaryContent

  return (
    <Tab.Navigator
      screenOptions={{
        headerShown: false,
        tabBarShowLabel: false,
        tabBarActiveTintColor: FOCUSED,
        tabBarInactiveTintColor: unfocused,
        tabBarStyle: usual,
        freezeOnBlur: true,
      }}
      screenListeners={({ route }) => ({
        focus: () => setFeelsTabFocused(route.name === 'FeelsStack'),
      })}
    >
      <Tab.Screen
        name="FeedStack"
        getComponent={() => FeedStack}
        options={{ tabBarIcon: icon(IC_HOME, small), tabBarAccessibilityLabel: 'Home' }}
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
        getComponent={() => PlaceholderScreen}
        options={{
          tabBarIcon: icon(IC_FEELS, small),
          tabBarAccessibilityLabel: 'Dodar',
          tabBarActiveTintColor: '#FFFFFF',
          tabBarInactiveTintColor: palette.dark ? '#FFFFFF' : '#000000',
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
        getComponent={() => AddPostStack}
        options={{
          tabBarIcon: icon(IC_ADD_Feels, { width: 44, height: 32 }, false),
          tabBarAccessibilityLabel: 'New Dodar',
          tabBarStyle: HIDDEN,
        }}
      />
      <Tab.Screen
        name="ContestStack"
        getComponent={() => ContestScreen}
        options={({ route }) => ({
          tabBarIcon: icon(IC_CONTEST, { width: 28, height: 28 }),
          tabBarAccessibilityLabel: 'Contests',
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
        getComponent={() => DashboardStack}
        options={({ route }) => ({
          tabBarIcon: icon(IC_PROFIlE, small),
          tabBarAccessibilityLabel: 'Profile',
          tabBarStyle: shows(route, 'ProfileScreen', 'WebViewScreen') ? HIDDEN : usual,
        })}
      />
    </Tab.Navigator>
  )
}
