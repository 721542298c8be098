/*
 * Adds four sample pages and five invitations to help run them to the collections it is given. The
 * pages go in first, because each invitation takes its inviter from the owner of the stored page.
 * Owners, followers and invited people are plain ids, which have to match the people created in
 * seedPeople.ts.
 */
import type { Records } from '../frame/records'
import { type NewPageFields, newPage, noRights, type Page, type PageGrant } from './page'
import type { ServerState } from './serverState'

/**
 * Both ends are included, hence the `+ 1`: idRange(201, 225) gives 25 ids, from 201 to 225.
 */
const idRange = (from: number, to: number) =>
  Array.from({ length: to - from + 1 }, (_, index) => from + index)

export function seedPages(state: ServerState, pages: Records<Page>, grants: Records<PageGrant>) {
  // Page ids and person ids are separate series that overlap: page 103 belongs to person 101,
  // while person 103 is somebody else and owns page 303. The followers of the first page are 27
  // ids: 102, 109 and the 25 of the range.
  const samples: NewPageFields[] = [
    {
      id: 103,
      page_id: 'pg-rannaghor',
      username: 'rannaghor.diary',
      name: 'Rannaghor Diary',
      owner: 101,
      category: 'Food & Beverage',
      bio: 'মায়ের হাতের রান্না, one recipe a week. Bhorta, bhaji and everything with mustard.',
      website: 'https://rannaghor.example',
      location: 'Mohammadpur, Dhaka',
      latitude: 23.7658,
      longitude: 90.3584,
      is_verified: true,
      image: '/media/portraits/page-103.jpg',
      cover_photos: ['/media/photos/biryani.jpg'],
      social_links: [{ platform: 'website', url: 'https://rannaghor.example' }],
      followers: new Set([102, 109, ...idRange(201, 225)]),
      extraCounts: { followers: 8412, likes: 6120, posts: 0 },
    },
    {
      id: 302,
      page_id: 'pg-shobuj',
      username: 'shobuj.rokto',
      name: 'Shobuj Rokto',
      owner: 102,
      category: 'Non-profit',
      bio: 'রক্ত দিন, জীবন বাঁচান। Blood donors in every district.',
      location: 'Shahbagh, Dhaka',
      latitude: 23.7381,
      longitude: 90.3958,
      is_verified: true,
      image: '/media/portraits/page-302.jpg',
      cover_photos: ['/media/photos/monsoon-street.jpg'],
      followers: new Set([103, 109, ...idRange(210, 240)]),
      extraCounts: { followers: 23980, likes: 20114, posts: 0 },
    },
    {
      id: 303,
      page_id: 'pg-padma',
      username: 'padma.pedal',
      name: 'Padma Pedal',
      owner: 103,
      category: 'Sports',
      bio: 'Friday rides along the river. সবাই আসতে পারেন, any bicycle will do.',
      location: 'Rajshahi',
      latitude: 24.3636,
      longitude: 88.6241,
      image: '/media/portraits/page-303.jpg',
      cover_photos: ['/media/photos/river-boats.jpg'],
      followers: new Set([101, ...idRange(201, 212)]),
      extraCounts: { followers: 640, likes: 388, posts: 0 },
    },
    {
      id: 304,
      page_id: 'pg-baranda',
      username: 'baranda.bagan',
      name: 'Baranda Bagan',
      owner: 101,
      category: 'Personal Blog',
      bio: 'ছোট বারান্দা, বড় বাগান। Pots, seeds and patience.',
      location: 'Uttara, Dhaka',
      latitude: 23.8759,
      longitude: 90.3795,
      image: '/media/portraits/page-304.jpg',
      cover_photos: ['/media/photos/tea-garden.jpg'],
      followers: new Set(idRange(230, 240)),
      extraCounts: { followers: 205, likes: 117, posts: 0 },
    },
  ]
  for (const sample of samples) pages.add(newPage(sample, state.ago({ days: 300 })))

  // `noRights` is spread first so that the rights named after it win. Page 103 has one invitation
  // in each status. Person 101 owns two pages and is invited to the two others.
  const invitations: Omit<PageGrant, 'id' | 'invitedBy'>[] = [
    {
      page: 103,
      person: 102,
      status: 'ACCEPTED',
      rights: { ...noRights, can_manage_messages: true },
    },
    { page: 103, person: 109, status: 'PENDING', rights: { ...noRights, can_create_posts: true } },
    {
      page: 103,
      person: 104,
      status: 'REJECTED',
      rights: { ...noRights, can_manage_comments: true },
    },
    {
      page: 302,
      person: 101,
      status: 'ACCEPTED',
      rights: { ...noRights, can_manage_messages: true },
    },
    {
      page: 303,
      person: 101,
      status: 'PENDING',
      rights: { ...noRights, can_create_posts: true, can_manage_comments: true },
    },
  ]
  for (const invitation of invitations) {
    // Read from the stored page, not written into each sample, so a new owner above also becomes
    // the inviter. For page 302 this gives 102.
    const invitedBy = pages.get(invitation.page).owner
    grants.add({ ...invitation, id: grants.newId(), invitedBy })
  }
}
