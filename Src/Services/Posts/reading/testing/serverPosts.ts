/** Test data: posts and their authors, as the server sends them. */
const sara = {
  id: 7,
  user_id: 'u-sara',
  name: 'Sara Khatun',
  username: 'sara',
  image: '/media/sara.jpg',
  is_verified: true,
  is_private_profile: false,
  is_following: true,
  friendship_status: 'none',
}

export const photo = (id: number, width = 1200, height = 800) => ({
  id,
  media_type: 'PHOTO',
  media_url: `/media/photo-${id}.jpg`,
  width,
  height,
  caption: '',
  _count: { likes: 0, comments: 0 },
  is_liked: false,
})

export const video = (id: number) => ({
  ...photo(id, 720, 1280),
  media_type: 'VIDEO',
  media_url: `/media/video-${id}.mp4`,
  thumbnail_url: `/media/video-${id}.jpg`,
})

export const serverPost = (fields: Record<string, unknown> = {}) => ({
  id: 41,
  post_id: 'p-rain',
  created_at: '2025-06-01T08:00:00.000Z',
  updated_at: '2025-06-02T08:00:00.000Z',
  type: 'NORMAL',
  content: 'Rain over the river',
  visibility: 'FRIENDS',
  is_pinned: false,
  is_18_plus: false,
  user: sara,
  media: [photo(1), photo(2, 600, 900)],
  likes_count: 5,
  comments_count: 2,
  shares_count: 1,
  view_count: 90,
  reaction_counts: [
    { type: 'LOVE', count: 3 },
    { type: 'HAHA', count: 2 },
  ],
  reaction_type: 'LOVE',
  is_liked: true,
  is_following: true,
  moderation_status: 'APPROVED',
  vote_count: 0,
  is_contest_voted: false,
  ...fields,
})

export const pageAuthor = {
  user: undefined,
  page_id: 'pg-diary',
  page: { id: 7, page_id: 'pg-diary', name: 'Rannaghor Diary', image: null, is_verified: false },
}
