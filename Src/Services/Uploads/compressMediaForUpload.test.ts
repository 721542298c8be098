import { fileInfo } from '@/Platform/files/files'
import { compressVideo } from '@/Platform/videos/compressVideo'
import { compressMediaForUpload } from './compressMediaForUpload'

jest.mock('@/Platform/files/files', () => ({ fileInfo: jest.fn() }))
jest.mock('@/Platform/videos/compressVideo', () => ({ compressVideo: jest.fn() }))

const MIB = 1024 * 1024
const video = { address: 'whole.mp4', kind: 'video' as const, name: 'river.mp4' }

test.each([
  ['a smaller copy', 12, 'copy.mp4'],
  ['the video itself where its copy has grown', 60, 'whole.mp4'],
  ['the video itself where nothing came of its copy', 0, 'whole.mp4'],
])('%s goes out', async (_, copyMib, sent) => {
  jest.mocked(compressVideo).mockResolvedValue('copy.mp4')
  jest.mocked(fileInfo).mockImplementation(async (address) => ({
    size: (address === 'copy.mp4' ? copyMib : 30) * MIB,
  }))
  expect(await compressMediaForUpload(video)).toMatchObject({ address: sent })
})
