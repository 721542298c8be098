import { fireEvent, render, screen } from '@testing-library/react-native'
import { SmallButton } from './SmallButton'

test('a press does what the button said when the finger came down, or nothing', async () => {
  const [accept, addFriend] = [jest.fn(), jest.fn()]
  await render(<SmallButton label="Accept" onPress={accept} />)
  await fireEvent(screen.getByRole('button'), 'pressIn')
  // The sender has just withdrawn the friend request.
  await screen.rerender(<SmallButton label="Add Friend" onPress={addFriend} />)
  await fireEvent.press(screen.getByRole('button'))
  expect(addFriend).not.toHaveBeenCalled()
  await fireEvent.press(screen.getByRole('button'))
  expect([accept.mock.calls.length, addFriend.mock.calls.length]).toEqual([0, 1])
})
