/*
 * Returns sample stories of all four types, among them two posted for pages and one video still in
 * processing. It stores nothing itself. All times count back from the start of the server, so the
 * stories are between 1 and 300 minutes old at every start.
 */
import { clip, photo, tune } from '../media/catalogue'
import type { ServerState } from '../state/serverState'
import type { NewStoryFields } from './stories'

/**
 * These ids must match seedPeople.ts, and names and numbers pair up by position.
 */
const [nabila, tanvir, farzana, arif, ayesha] = [101, 102, 103, 107, 109]
/**
 * Pages, not people. The stories posted for them have the page's owner as author.
 */
const [shobuj, padma] = [302, 303]

export function seedStories(state: ServerState): NewStoryFields[] {
  const ago = (minutes: number) => state.ago({ minutes })
  // Each further person saw the story 7 minutes earlier: seenBy(ayesha, tanvir) gives 30 and 37
  // minutes before the start.
  const seenBy = (...people: number[]) =>
    new Map(people.map((person, index) => [person, ago(30 + index * 7)] as const))
  // Object keys are strings, so they are turned back into the numbers that person ids are looked
  // up by. Numeric keys are also listed in ascending order, whatever order they were written in:
  // for story 501 that is 102, 103, 109, 203, at 25, 34, 43 and 52 minutes before the start.
  const reactions = (kinds: Record<number, string>) =>
    new Map(
      Object.entries(kinds).map(([person, type], index) => [
        Number(person),
        { type, at: ago(25 + index * 9) },
      ]),
    )
  const video = clip('tea-time')
  return [
    {
      id: 501,
      type: 'PHOTO',
      author: nabila,
      created_at: ago(300),
      media_url: photo('old-town').url,
      views: seenBy(tanvir, ayesha, farzana, 201, 202, 203, 204, 205, 206, 207, 208, 209),
      reactions: reactions({ [tanvir]: 'WOW', [ayesha]: 'LOVE', [farzana]: 'LIKE', 203: 'HAHA' }),
    },
    {
      id: 502,
      type: 'TEXT',
      author: nabila,
      created_at: ago(42),
      content: 'আজ সারাদিন বৃষ্টি। খিচুড়ি হবে?',
      background_color: '#5F27CD',
      views: seenBy(ayesha, tanvir),
      reactions: reactions({ [ayesha]: 'LOVE' }),
    },
    {
      id: 510,
      type: 'TEXT',
      author: tanvir,
      created_at: ago(95),
      content: 'Blood drive at Shahbagh on Friday, nine o’clock. Bring a friend!',
      background_color: '#D63031',
    },
    {
      id: 511,
      type: 'PHOTO',
      author: tanvir,
      created_at: ago(80),
      media_url: photo('night-lake').url,
      music_url: tune('river-flute').url,
      duration: tune('river-flute').seconds * 1000,
    },
    {
      id: 512,
      type: 'VIDEO',
      author: tanvir,
      created_at: ago(12),
      media_url: video.url,
      thumbnail_url: video.thumbnailUrl,
    },
    {
      id: 520,
      type: 'FLICK_THE_MOMENT',
      author: farzana,
      created_at: ago(25),
      media_url: photo('coxs-bazar').url,
      secondary_media_url: photo('selfie-farzana').url,
    },
    {
      id: 530,
      type: 'PHOTO',
      author: ayesha,
      created_at: ago(8),
      media_url: photo('ginger-cat').url,
      views: seenBy(nabila),
    },
    {
      id: 531,
      type: 'TEXT',
      author: ayesha,
      created_at: ago(6),
      content: 'রাতের শিফট শেষ। এবার ঘুম!',
      background_color: '#2C3E50',
      views: seenBy(nabila),
    },
    {
      id: 540,
      type: 'PHOTO',
      author: tanvir,
      page: shobuj,
      created_at: ago(150),
      media_url: photo('monsoon-street').url,
    },
    {
      id: 541,
      type: 'PHOTO',
      author: farzana,
      page: padma,
      created_at: ago(200),
      media_url: photo('river-boats').url,
    },
    {
      id: 550,
      type: 'VIDEO',
      author: arif,
      created_at: ago(1),
      media_processing_status: 'PROCESSING',
    },
  ]
}
