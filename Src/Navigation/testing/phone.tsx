import { fireEvent, render, screen, waitFor } from '@testing-library/react-native'
import * as Expo from 'expo'
import type { ComponentType } from 'react'
import type { ReactTestInstance } from 'react-test-renderer'
import { phoneFaults } from './phoneFaults'

jest.mock('expo', () => ({ ...jest.requireActual('expo'), registerRootComponent: jest.fn() }))

/** Runs the app's entry file. The root component is only registered, not rendered. */
export function startApp(): void {
  require('../../../index')
}

/** Renders the root component that the app has registered. */
export function showApp(): void {
  const App = jest.mocked(Expo.registerRootComponent).mock.calls[0]?.[0] as ComponentType
  render(<App />)
}

/** Presses a button as soon as its screen accepts presses. */
export async function press(button: ReactTestInstance): Promise<void> {
  await waitFor(() => {
    for (let view: ReactTestInstance | null = button; view; view = view.parent) {
      expect(view.props.pointerEvents).not.toBe('none')
    }
  })
  fireEvent.press(button)
}

export const expectNoFaults = () => expect(phoneFaults(screen.toJSON())).toEqual([])
