/*
 * Builds the sample tickets with which ticketsOf fills its records. The samples hold only what
 * differs between tickets; the last step adds the id, the owner and the time of the last update.
 * All times are given as an age through state.ago.
 */
import { clip, photo } from '../media/catalogue'
import type { ServerState } from '../state/serverState'
import type { Ticket } from './tickets'

/**
 * The internal `id`, not the `user_id`, because `owner` is compared with `call.me.id`.
 */
const nabila = 101

/** One ticket of Nabila's in each status, with and without photos, a video and notes. */
export function seedTickets(state: ServerState): Ticket[] {
  // One counter for all tickets, so note ids do not repeat between them: the closed ticket has
  // note 1, the resolved one 2 and 3, the one in progress 4 to 6.
  let notes = 0
  const note = (isStaff: boolean, days: number, message: string) => {
    notes += 1
    return { id: notes, message, isStaff, createdAt: state.ago({ days }) }
  }
  // Ordered from oldest to newest, as the ids follow the position: the closed ticket becomes 1,
  // the pending one 4. The support tests rely on these ids.
  const samples: Omit<Ticket, 'id' | 'owner' | 'updatedAt'>[] = [
    {
      tag: 'OTHER',
      description: 'How can I write my name in Bengali and in English?',
      status: 'CLOSED',
      mediaUrls: [],
      videoUrl: null,
      createdAt: state.ago({ days: 64 }),
      notes: [note(true, 63, 'You can write both into the name field, one after the other.')],
    },
    {
      tag: 'BILLING',
      description: 'আমি বিকাশ থেকে ৫ ডলার রিচার্জ করেছি, কিন্তু ব্যালান্সে দেখাচ্ছে না। লেনদেনের ছবি দিলাম।',
      status: 'RESOLVED',
      mediaUrls: [photo('rickshaw-art').url],
      videoUrl: null,
      createdAt: state.ago({ days: 21 }),
      notes: [
        note(true, 20, 'আমরা আপনার রিচার্জটি খুঁজে পেয়েছি। ব্যালান্সে যোগ করা হয়েছে।'),
        note(false, 20, 'পেয়েছি, ধন্যবাদ!'),
      ],
    },
    {
      tag: 'CONTENT',
      description:
        'Somebody has posted my photo of the river without asking me. The first photo is mine, the second one is a picture of their post. Can you take it down, please? I have written to them twice and got no answer.',
      status: 'IN_PROGRESS',
      mediaUrls: [photo('river-boats').url, photo('sundarbans').url],
      videoUrl: null,
      createdAt: state.ago({ days: 4 }),
      notes: [
        note(true, 3, 'Thank you for telling us. When did you post your photo first?'),
        note(false, 3, 'On the first of Poush, on my own profile.'),
        note(true, 1, 'We have found it, and are looking at the other post now.'),
      ],
    },
    {
      tag: 'BUG_REPORT',
      description: 'Dodar stops after a few seconds when I turn the phone. See the video.',
      status: 'PENDING',
      mediaUrls: [],
      videoUrl: clip('tea-time').url,
      createdAt: state.ago({ hours: 5 }),
      notes: [],
    },
  ]
  // Notes are listed oldest first, so the last one dates the update; the pending ticket has none
  // and falls back to its creation time.
  return samples.map((sample, index) => ({
    ...sample,
    id: index + 1,
    owner: nabila,
    updatedAt: sample.notes.at(-1)?.createdAt ?? sample.createdAt,
  }))
}
