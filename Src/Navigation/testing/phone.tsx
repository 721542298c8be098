import { render, screen } from '@testing-library/react-native'
import * as Expo from 'expo'
import type { ComponentType } from 'react'
import { phoneFaults } from './phoneFaults'

jest.mock('expo', () => ({ ...jest.requireActual('expo'), registerRootComponent: jest.fn() }))

/** Runs the whole bundle, up to where the system takes over. */
export function startApp(): void {
  require('../../../index')
}

/** Draws what the app has registered. */
export function showApp(): void {
  const App = jest.mocked(Expo.registerRootComponent).mock.calls[0]?.[0] as ComponentType
  render(<App />)
}

export const expectNoFaults = () => expect(phoneFaults(screen.toJSON())).toEqual([])
