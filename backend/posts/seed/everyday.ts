/*
 * Fills the sample data up with as many small posts as are asked for. Text, category and photos
 * follow from a post's position, while its exact time, its counts and usually its person are drawn
 * at random. All draws come from one sequence, so a draw that is added, removed or moved changes
 * the values of everything after it.
 */
import type { PhotoName } from '../../media/catalogue'
import { seededRandom } from '../../state/serverState'
import { days, type SamplePost } from './samplePost'

/**
 * Text, category slug and photos, by position. A line with photos but no category needs
 * `undefined` in the middle.
 */
type Line = [text: string, about?: string, photos?: PhotoName[]]

/** Texts of everyday posts. If more posts are needed, they repeat with another ending. */
const lines: Line[] = [
  ['আজকের চা-টা একটু বেশিই ভালো হয়েছে।', 'food'],
  ['Missed the bus, met an old friend, missed the next bus too.'],
  ['মিরপুর ১০ থেকে ফার্মগেট, দুই ঘণ্টা। I have now read the whole newspaper, twice.'],
  ['Amma called to ask if I have eaten. It was 10 in the morning.'],
  ['বৃষ্টির দিনে খিচুড়ি না হলে সংবিধান লঙ্ঘন।', 'home-cooking', ['biryani']],
  ['The tea stall on our corner got a new bench. This is the biggest news of the month.'],
  ['প্রথম বেতন। বাবাকে একটা পাঞ্জাবি কিনে দিলাম, উনি বললেন, “টাকা নষ্ট।” তারপর সারাদিন পরে থাকলেন।'],
  [
    'Patenga in the evening. Wind, peanuts, and forty people taking the same picture.',
    'sea',
    ['coxs-bazar'],
  ],
  ['শ্রীমঙ্গলের সকাল, কুয়াশা আর একটা কুকুর যে আমাদের সাথে তিন কিলোমিটার হাঁটল।', 'hills', ['tea-garden']],
  ['Fuchka review: crunchy 9, sour 10, regret 0.', 'street-food', ['fuchka']],
  ['দাদির হাতের ইলিশ ভাজা। রেসিপি চাইলে বলেন, “চোখে দেখে শেখ।”', 'home-cooking', ['ilish']],
  ['Nobody: … My neighbour at 6 a.m.: drilling.'],
  ['ছোট ভাই আজ প্রথম ছক্কা মারল। বলটা এখনও খুঁজছি।', 'gully-cricket', ['cricket']],
  ['Three wickets in one over and I was in the kitchen. Every time.', 'cricket'],
  ['লাইব্রেরিতে বসে আছি, পড়ছি না, কিন্তু পরিবেশটা ভালো।', 'study'],
  [
    'A stranger paid my bus fare today because I only had a 1000 taka note. Dhaka, I take back some things.',
  ],
  ['সরিষা ক্ষেতের মাঝখানে দাঁড়ালে ফোনের কথা মনে থাকে না।', 'travel', ['mustard-field']],
  ['Found the song my father used to hum. He says he never hummed.', 'music'],
  ['কারেন্ট নাই, তাই সবাই ছাদে। আসলে কারেন্ট গেলেই পাড়াটা পাড়া হয়।'],
  [
    'My plant has a new leaf. I have told everyone, now I am telling you.',
    undefined,
    ['balcony-garden'],
  ],
  ['সুন্দরবনে বাঘ দেখিনি। বাঘ আমাদের দেখেছে কি না জানি না।', 'rivers', ['sundarbans']],
  ['Learning to cook, day 12. The smoke alarm no longer reacts.', 'home-cooking'],
  ['আমের দিনে কোনো শত্রু নেই।', 'food', ['mangoes']],
  [
    'Sunrise above the clouds, after a night bus that had opinions about speed.',
    'hills',
    ['hill-sunrise'],
  ],
  ['ছাদের ঘুড়ি, নিচে আম্মার ডাক। দুইটাই টানে।', 'art', ['kites']],
  ['The cat has chosen my new laptop. Working from the floor today.', undefined, ['ginger-cat']],
  ['পুরান ঢাকায় হারিয়ে যাওয়া একটা শখ।', 'photography', ['old-town']],
  ['Does anyone know a good tailor in Khulna? Wedding in nine days, panic in eight.'],
  ['নানাবাড়ির পুকুরে সাঁতার শিখেছিলাম। পুকুরটা এখন মার্কেট।'],
  [
    'Gave blood today. The nurse said I have “very cooperative veins”. Putting that on my CV.',
    'donors',
  ],
  ['জ্যামে বসে লেখা কবিতা: হর্ন, হর্ন, হর্ন।', 'poetry'],
  ['Old books smell like somebody else’s summer.', 'books', ['rainy-window']],
  ['কদম ফুটেছে, মানে ছাতা কেনার সময়।', undefined, ['kadam']],
  [
    'First rickshaw ride of the year with no destination. 60 taka well spent.',
    'travel',
    ['monsoon-street'],
  ],
  ['মা বললেন, “ছবি তুলবি না, খাবি।” তাই এই একটাই ছবি।', 'home-cooking', ['biryani']],
  ['Small win: I parked a microbus in Wari.'],
  ['রাতের হাতিরঝিল, হালকা বাতাস, ভারী চিন্তা।', undefined, ['night-lake']],
  ['Painting with my niece. She says mine is “okay for an adult”.', 'art', ['alpona']],
  ['চট্টগ্রামের মেজবানি খেয়ে ঢাকায় ফেরা কঠিন।', 'food'],
  ['Somebody wrote “drive slowly, your mother is waiting” on the back of a truck. I slowed down.'],
]

/**
 * Appended without a separator, hence the leading spaces. Endings are used from the first round
 * on: the second line gets the smiley even before any text repeats.
 */
const suffixes = [
  '',
  ' 😄',
  ' #ঢাকা',
  ' ❤️',
  ' আপনাদের কী মনে হয়?',
  ' #bangladesh',
  ' Good night.',
  ' শুভ সকাল!',
  ' #everyday',
]

/**
 * Her `id`. It is also in `testUsers` of `seedPosts`, so she is not among the people who react at
 * random.
 */
const nabila = 101
/** At most this many everyday posts are by Nabila. With her other posts, she has up to thirty. */
const maxByNabila = 21

/**
 * Generates `count` everyday posts by Nabila and fifty other sample people, newest first. The first
 * is about two days old.
 */
export function createEverydayPosts(count: number): SamplePost[] {
  const random = seededRandom(7)
  // Gives whole numbers from 0 to `limit` - 1, so `201 + randomInt(50)` stays within 201 to 250.
  const randomInt = (limit: number) => Math.floor(random() * limit)
  // `seedPosts` passes a negative count if its fixed posts alone exceed the wanted number. The
  // result is then empty.
  return Array.from({ length: Math.max(0, count) }, (_, index): SamplePost => {
    const [text, categorySlug, photos] = lines[index % lines.length] as Line
    // With 40 lines, index 85 is the line at position 5 in repetition 2, and its ending is at (2 *
    // 2 + 85) % 9 = 8.
    const repetition = Math.floor(index / lines.length)
    // Hits the indexes 5, 16, 27 and so on up to 225, which is the 21st. Later matches go to other
    // people.
    const isNabila = index % 11 === 5 && Math.floor(index / 11) < maxByNabila
    // One draw in eight gives a post without likes, otherwise a second draw gives 0 to 33. This
    // happens before the object is built because `views` is derived from it.
    const likes = randomInt(8) === 0 ? 0 : randomInt(34)
    // The random part of the age is below 300 and the step is 487, so each post is at least 188
    // minutes older than the one before, which keeps the list newest first. For Nabila's posts no
    // person is drawn.
    return {
      key: `po-day-${index + 1}`,
      by: isNabila ? nabila : 201 + randomInt(50),
      minutesAgo: days(2) + index * 487 + randomInt(300),
      text: text + (suffixes[(repetition * 2 + index) % suffixes.length] ?? ''),
      categorySlug,
      photos,
      likes,
      shares: randomInt(6),
      views: likes * 23 + randomInt(90),
    }
  })
}
