import { act, renderHook } from '@testing-library/react'
import { pickProfileMedia } from '@/Presentation/Profile/pickProfileMedia'
import { sendPicture } from '@/Services/Profiles/sendPicture'
import { usePictureChange } from './usePictureChange'

jest.mock('@/Presentation/Profile/pickProfileMedia')
jest.mock('@/Services/Profiles/sendPicture')

it('shows the new picture until the record has it, also when the old one is loaded meanwhile', async () => {
  jest.mocked(pickProfileMedia).mockResolvedValue({ address: 'new.jpg', kind: 'photo' } as never)
  let respond = () => {}
  jest.mocked(sendPicture).mockReturnValue(
    new Promise((resolve) => {
      respond = () => resolve({})
    }),
  )
  const ownRecord = {
    owner: { isPage: false, key: 'u-sara' },
    record: { invalidate: jest.fn() },
    applyResponse: jest.fn(),
    reloadRecord: jest.fn(),
  }
  const { result, rerender } = renderHook(
    (current: string) => usePictureChange(ownRecord as never, current),
    { initialProps: '/old.jpg' },
  )
  let pendingChange = Promise.resolve()
  await act(async () => {
    pendingChange = result.current.change()
  })
  expect(result.current.image).toBe('new.jpg')
  rerender('/from-an-earlier-upload.jpg')
  expect(result.current.image).toBe('new.jpg')
  rerender('/old.jpg')
  await act(async () => {
    respond()
    await pendingChange
  })
  expect(result.current.image).toBe('new.jpg')
  rerender('/stored.jpg')
  expect(result.current.image).toBe('/stored.jpg')
})
