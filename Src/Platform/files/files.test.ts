import { cleanFileName } from './fileName'
import {
  clearOldCopies,
  copyToCache,
  deleteFile,
  fileInfo,
  loadableUrl,
  saveBlob,
} from './files.web'

it.each([
  ['../../etc/passwd', '.._.._etc_passwd'],
  ['..', 'file'],
  ['আম photo.jpg', '___photo.jpg'],
  [`${'a'.repeat(300)}.mp4`, `${'a'.repeat(96)}.mp4`],
])('makes a file name of %s', (name, clean) => {
  expect(cleanFileName(name)).toBe(clean)
})

it('keeps two files of one name apart, and forgets what is deleted or old', async () => {
  URL.createObjectURL = jest.fn(() => 'blob:shown')
  URL.revokeObjectURL = jest.fn()
  const first = saveBlob(new Blob(['one']), 'a.txt')
  const second = await copyToCache(first)
  expect(second).not.toBe(first)
  expect(second).toMatch(/^file:\/\/.*\/a\.txt$/)

  expect(loadableUrl(first)).toBe('blob:shown')
  await deleteFile(first)
  expect(URL.revokeObjectURL).toHaveBeenCalledWith('blob:shown')
  expect(await fileInfo(first)).toBeNull()
  expect(await fileInfo(second)).toMatchObject({ size: 3, name: 'a.txt' })

  await clearOldCopies(60_000)
  expect(await fileInfo(second)).not.toBeNull()
  await clearOldCopies(0)
  expect(await fileInfo(second)).toBeNull()
  await expect(copyToCache(second)).rejects.toMatchObject({ code: 'failed' })
})
