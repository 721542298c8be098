/*
 * Turns a compact list of ranked contest rows into sample posts and puts two hand-written entries
 * without votes before them. What a row leaves out is computed from its position or its votes.
 * `seedPosts` later sorts the result by age, together with the other samples.
 */
import type { PhotoName } from '../../media/catalogue'
import { days, type SamplePost } from './samplePost'

/** Entries of the contest "Rain in Dhaka". `votes` is only a number, without voters. */
const rankedEntries: [by: number, text: string, photo: PhotoName, votes: number][] = [
  [233, 'নীলক্ষেত, বৃষ্টির পাঁচ মিনিট পর।', 'monsoon-street', 214],
  [215, 'Paper boats do not fear the drain.', 'paper-boat', 188],
  [101, 'The window seat of my childhood.', 'rainy-window', 161],
  [225, 'বাদল দিনের প্রথম কদম ফুল।', 'kadam', 143],
  [227, 'City lights, twice.', 'night-lake', 120],
  [218, 'Waiting for it to stop. Hoping it won’t.', 'old-town', 97],
  [204, 'মন্টু বৃষ্টি পছন্দ করে না।', 'ginger-cat', 88],
  [239, 'After the storm, Sadarghat.', 'river-boats', 61],
  [211, 'My mother saved all of them.', 'balcony-garden', 43],
  [236, 'Rain on the way to the airport.', 'mustard-field', 30],
  [222, 'রিকশার পেছনে লেখা ছিল “ধীরে চলুন”।', 'rickshaw-art', 17],
  [208, 'Match abandoned.', 'cricket', 9],
]

/**
 * Their keys continue the numbering of the twelve ranked entries by hand. A thirteenth ranked row
 * would also get the key `po-rain-13`, so these two have to be renumbered first.
 */
const unrankedEntries: SamplePost[] = [
  {
    key: 'po-rain-13',
    by: 228,
    minutesAgo: 34,
    contest: 'co-rain',
    text: 'এইমাত্র। ছাতা ভুলে গেছি।',
    photos: ['paper-boat'],
    likes: 1,
    views: 9,
  },
  {
    key: 'po-rain-14',
    by: 237,
    minutesAgo: 53,
    contest: 'co-rain',
    text: 'Is it too late to enter?',
    photos: ['kadam'],
    likes: 2,
    views: 14,
  },
]

/**
 * The first row is a day old, each further one 431 minutes older. 214 votes give 3 + 27 = 30
 * likes, exactly the cap, and 2568 views; 9 votes give 4 likes and 108 views.
 */
export const contestEntries: SamplePost[] = [
  ...unrankedEntries,
  ...rankedEntries.map(
    ([by, text, photo, otherVotes], index): SamplePost => ({
      key: `po-rain-${index + 1}`,
      by,
      minutesAgo: days(1) + index * 431,
      contest: 'co-rain',
      text,
      photos: [photo],
      categorySlug: 'photography',
      likes: Math.min(30, 3 + Math.round(otherVotes / 8)),
      views: otherVotes * 12,
      otherVotes,
    }),
  ),
]
