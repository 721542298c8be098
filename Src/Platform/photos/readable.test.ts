import type { PickedMedia } from './mediaPicker.types'
import { readableOf } from './readable'

it.each([
  ['as many as were asked for', ['a', 'b'], ['a', 'b'], []],
  ['too many', ['a', 'b', 'c'], ['a', 'b'], ['too many']],
  ['one that cannot be read', ['a', 'broken'], ['a'], ['skipped']],
  ['a broken one beyond the limit', ['a', 'b', 'broken'], ['a', 'b'], ['too many']],
])('reads at most two photos and reports the others: %s', async (_, chosen, taken, warnings) => {
  const news: string[] = []
  const read = async (name: string) => {
    if (name === 'broken') throw new Error(name)
    return { name } as PickedMedia
  }
  const photos = await readableOf(chosen, read, {
    max: 2,
    onSkipped: () => news.push('skipped'),
    onTooMany: () => news.push('too many'),
  })
  expect([photos.map(({ name }) => name), news]).toEqual([taken, warnings])
})
