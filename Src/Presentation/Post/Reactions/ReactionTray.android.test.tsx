import { fireEvent, render, screen, waitFor } from '@testing-library/react-native'
import { StyleSheet } from 'react-native'
import { SafeAreaProvider } from 'react-native-safe-area-context'
import { OverlayRoot } from '@/Platform/dialogs/Overlay'
import { ReactionTray } from './ReactionTray'

const frame = { x: 0, y: 0, width: 360, height: 640 }
const metrics = { frame, insets: { top: 24, right: 0, bottom: 0, left: 0 } }

it('opens above its button even when the first measurement returns the position of the button instead of the overlay', async () => {
  render(
    <SafeAreaProvider initialMetrics={metrics}>
      <OverlayRoot>
        <ReactionTray
          button={{ x: 16, y: 400, width: 60, height: 40 }}
          reactionTypes={['LOVE']}
          takesFocus={false}
          onChoose={() => {}}
          onClose={() => {}}
        />
      </OverlayRoot>
    </SafeAreaProvider>,
  )
  const layer = screen.getByTestId('reaction-tray')
  const view = layer.parent?.instance
  view.measure.mockImplementationOnce((callback: (...place: number[]) => void) =>
    callback(0, 0, 360, 640, 0, 390),
  )
  fireEvent(layer, 'layout')
  await waitFor(() => {
    const { top } = StyleSheet.flatten(screen.getByLabelText('Choose a reaction').props.style)
    expect(top).toBeGreaterThan(300)
  })
})
