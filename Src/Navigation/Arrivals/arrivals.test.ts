import { settings } from '@/Core/settings'
import * as frame from '@/Platform/frame/appState'
import * as links from '@/Platform/otherApps/links'
import * as places from '@/Presentation/DeepLinks/openRoute'
import { watchArrivals } from './arrivals'

const settled = () => new Promise((resolve) => setTimeout(resolve, 600))

test('a link that opens the window counts once, and again in the next window of the same run', async () => {
  jest.spyOn(links, 'launchLink').mockResolvedValue(`${settings.webDomain}/user/u-tanvir`)
  jest.spyOn(places, 'hasMainApp').mockReturnValue(true)
  const open = jest.spyOn(places, 'openRoute').mockReturnValue(true)
  const state = jest.spyOn(frame, 'appState').mockReturnValue('active')

  const failed = watchArrivals()
  await settled()
  failed()
  const wipedAway = watchArrivals()
  await settled()
  expect(open).toHaveBeenCalledTimes(1)

  state.mockReturnValue('background')
  wipedAway()
  watchArrivals()
  await settled()
  expect(open).toHaveBeenCalledTimes(2)
  expect(open).toHaveBeenCalledWith({ type: 'profile', userId: 'u-tanvir' })
})
