import { fireEvent, screen } from '@testing-library/react-native'
import { authStorage } from '@/Platform/stores/stores'
import { expectNoFaults, press, showApp, startApp } from './testing/phone'
import { PhoneNetwork } from './testing/phoneNetwork'

let network: PhoneNetwork

beforeAll(async () => {
  network = await PhoneNetwork.start()
})
afterAll(() => network.end())

it('starts with the sign-in screen, and signs in', async () => {
  authStorage.set('isFirstTime', '{"isFirstTime":false}')
  startApp()
  showApp()
  await screen.findByTestId('LoginScreen')
  expectNoFaults()

  fireEvent.changeText(screen.getByLabelText('Mobile number or email'), 'nabila.k@tarnivel.test')
  fireEvent.changeText(screen.getByLabelText('Password'), 'tarnivel1')
  await press(screen.getByRole('button', { name: 'Login' }))
  await screen.findByTestId('feed-list')
})
