import { createNavigationContainerRef, NavigationContainer } from '@react-navigation/native'
import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { Text } from 'react-native'
import type { RouteParams } from '@/Core/Navigation/routes'
import { afterTransition } from '@/Platform/screens/afterTransition'
import { createStack } from './stack'

const Stack = createStack()
const navigation = createNavigationContainerRef<RouteParams>()
const Wallet = () => <Text>wallet</Text>
const Earnings = () => <Text>earnings</Text>

const openEarnings = async () => {
  render(
    <NavigationContainer ref={navigation}>
      <Stack.Navigator>
        <Stack.Screen name="WalletScreen" component={Wallet} />
        <Stack.Screen
          name="ContentEarningsScreen"
          component={Earnings}
          options={{ presentation: 'modal' }}
        />
      </Stack.Navigator>
    </NavigationContainer>,
  )
  await act(async () => navigation.navigate('ContentEarningsScreen'))
}

it('removes a screen from the navigation state when Android has closed it', async () => {
  await openEarnings()
  fireEvent(screen.getByText('earnings'), 'dismissed', { nativeEvent: { dismissCount: 1 } })
  expect(navigation.getRootState()).toMatchObject({ routes: [{ name: 'WalletScreen' }] })
})

it('runs work after a transition only once the new screen has appeared', async () => {
  await openEarnings()
  const afterwards = jest.fn()
  fireEvent(screen.getByText('earnings'), 'willAppear')
  afterTransition(afterwards)
  await act(() => new Promise((resolve) => setTimeout(resolve, 100)))
  expect(afterwards).not.toHaveBeenCalled()
  fireEvent(screen.getByText('earnings'), 'appear')
  await act(() => new Promise((resolve) => setTimeout(resolve, 100)))
  expect(afterwards).toHaveBeenCalledTimes(1)
})
