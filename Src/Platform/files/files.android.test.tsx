import { Directory, File, Paths } from 'expo-file-system'
import {
  clearLastingCopies,
  clearOldCopies,
  deleteFile,
  downloadFile,
  fileInfo,
  makeLasting,
  makeLastingCopy,
} from './files'

const createPhoto = () => {
  const file = new File(Paths.cache, 'picked.jpg')
  file.create({ overwrite: true })
  file.write('a photo')
  return file.uri
}

test('a lasting copy survives when the cache is cleared, and is deleted when nothing needs it', async () => {
  const [first, second] = [
    await makeLastingCopy(createPhoto(), 'নদী.jpg'),
    await makeLastingCopy(createPhoto()),
  ]
  expect(first).toMatch(/\/___+\.jpg$/)
  await clearOldCopies(0)
  await deleteFile(createPhoto())
  expect(await fileInfo(first)).toMatchObject({ size: 7 })

  // A new copy stays, as the form that it belongs to may not be saved yet.
  await clearLastingCopies([])
  expect(await fileInfo(first)).not.toBeNull()
  jest.spyOn(Date, 'now').mockReturnValueOnce(Date.now() + 61_000)
  await clearLastingCopies([second])
  expect(await fileInfo(first)).toBeNull()
  expect(await fileInfo(second)).toMatchObject({ size: 7 })
  await deleteFile(second)
  expect(new Directory(Paths.document, 'lasting').list()).toEqual([])
})

test('makeLasting moves a file out of the cache, and leaves a lasting file where it is', async () => {
  const cached = createPhoto()
  const lasting = await makeLasting(cached)
  expect(await fileInfo(cached)).toBeNull()
  expect(await makeLasting(lasting)).toBe(lasting)
  expect(await fileInfo(lasting)).toMatchObject({ size: 7 })
  await deleteFile(lasting)
})

test.each([
  ['https://media.test/rain song.mp3', 'https://media.test/rain%20song.mp3'],
  ['https://media.test/a%20b.mp3?for=1%2F2', 'https://media.test/a%20b.mp3?for=1%2F2'],
])('the URL of a download is escaped, but not twice: %s', async (url, expected) => {
  const load = jest.spyOn(File, 'downloadFileAsync').mockResolvedValue({} as never)
  await downloadFile(url, 'song.mp3')
  expect(load).toHaveBeenCalledWith(expected, expect.anything(), expect.anything())
})
