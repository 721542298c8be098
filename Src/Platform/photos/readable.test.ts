import type { PickedMedia } from './mediaPicker.types'
import { readPickedFiles } from './readable'

it.each([
  ['as many as were asked for', ['a', 'b'], ['a', 'b'], []],
  ['too many', ['a', 'b', 'c'], ['a', 'b'], ['too many']],
  ['one that cannot be read', ['a', 'broken'], ['a'], ['skipped']],
  ['a broken one beyond the limit', ['a', 'b', 'broken'], ['a', 'b'], ['too many']],
])('reads at most two photos and reports the others: %s', async (_, files, expected, warnings) => {
  const reported: string[] = []
  const read = async (name: string) => {
    if (name === 'broken') throw new Error(name)
    return { name } as PickedMedia
  }
  const photos = await readPickedFiles(files, read, {
    max: 2,
    onSkipped: () => reported.push('skipped'),
    onTooMany: () => reported.push('too many'),
  })
  expect([photos.map(({ name }) => name), reported]).toEqual([expected, warnings])
})
