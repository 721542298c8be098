/*
 * Builds the sample people: ten written out by hand, and fifty more computed from a list of names.
 * Both kinds pass through the same step in `seedPeople`, which puts shared defaults under each
 * sample and hands the result to `newPerson`. The people are returned, not stored. Their ids are
 * fixed because the sample pages, relations and stories refer to them by number, so changing an id
 * here means changing it there too.
 */
import { type NewPersonFields, newPerson, type Person } from './person'
import { hashSecret } from './secrets'
import type { ServerState } from './serverState'

/**
 * Every sample person gets this password. Only its hash is put into the records.
 */
const seedPassword = 'tarnivel1'

type Place = Pick<Person, 'location' | 'district' | 'latitude' | 'longitude'>

const place = (location: string, district: string, latitude: number, longitude: number): Place => ({
  location,
  district,
  latitude,
  longitude,
})

const dhanmondi = place('Dhanmondi, Dhaka', 'Dhaka', 23.7461, 90.3742)
const mirpur = place('Mirpur, Dhaka', 'Dhaka', 23.8042, 90.3667)
const chattogram = place('Agrabad, Chattogram', 'Chattogram', 22.3236, 91.8108)
const sylhet = place('Zindabazar, Sylhet', 'Sylhet', 24.8949, 91.8687)
const khulna = place('Khulna', 'Khulna', 22.8456, 89.5403)
const rajshahi = place('Rajshahi', 'Rajshahi', 24.3745, 88.6042)
const barishal = place('বরিশাল', 'Barishal', 22.701, 90.3535)
const rangpur = place('Rangpur', 'Rangpur', 25.7439, 89.2752)
const mymensingh = place('Mymensingh', 'Mymensingh', 24.7471, 90.4203)
const cumilla = place('কুমিল্লা', 'Cumilla', 23.4607, 91.1809)
/**
 * Written out because `place` requires a district and this one has none. It is also left out of
 * `places`, so no computed person lives here.
 */
const riyadh: Place = { location: 'Riyadh', latitude: 24.7136, longitude: 46.6753 }

/**
 * Computed people take these in turn by index, so adding or reordering entries moves many of them
 * to another town.
 */
const places = [
  dhanmondi,
  mirpur,
  chattogram,
  sylhet,
  khulna,
  rajshahi,
  barishal,
  rangpur,
  mymensingh,
  cumilla,
]

/**
 * A cover that is not a path to a file: the prefix `config:` followed by JSON. It stands in the
 * same `cover_photos` list as ordinary media paths, so whoever reads that list has to tell them
 * apart by the prefix.
 */
const gradientCover = `config:${JSON.stringify({
  type: 'custom',
  gradient: 'purple',
  colors: ['#7c3aed', '#4f46e5'],
  text: 'বৃষ্টি, চা আর গল্প',
})}`

/**
 * A field set to `undefined` here is not the same as one left out: it removes the default that
 * `seedPeople` would fill in. That is how 109 has no phone number and 110 neither an email address
 * nor a picture. The passcode of 103 is hashed while this module loads, with the salt of the
 * running server, so it can be matched until the next start.
 */
const mainPeople: NewPersonFields[] = [
  {
    id: 101,
    user_id: 'u-nabila',
    username: 'nabila.k',
    name: 'Nabila Karim',
    bio: 'Tea, trains and too many photos. ঢাকার মেয়ে।',
    gender: 'female',
    blood_group: 'O+',
    date_of_birth: '1997-02-21T12:00:00.000Z',
    website: 'https://nabila.example',
    ...dhanmondi,
    cover_photos: ['/media/photos/river-boats.jpg', '/media/gifs/rain-cloud.gif', gradientCover],
    extraCounts: { followers: 1219, following: 180, friends: 96, posts: 0 },
  },
  {
    id: 102,
    user_id: 'u-tanvir',
    username: 'tanvir.h',
    name: 'Tanvir Hossain',
    bio: 'ফটোগ্রাফি আর ক্রিকেট। Left-arm spin on Fridays.',
    gender: 'male',
    blood_group: 'B+',
    date_of_birth: '1994-11-03T12:00:00.000Z',
    ...mirpur,
    is_verified: true,
    verification_status: 'VERIFIED',
    verification_subscription_state: 'ACTIVE',
    verification_badge_plan: 'YEARLY',
    online: true,
    approve_new_devices: true,
    extraCounts: { followers: 5230, following: 310, friends: 412, posts: 0 },
  },
  {
    id: 103,
    user_id: 'u-farzana',
    username: 'farzana.a',
    name: 'Farzana Akter',
    bio: 'Short videos, long naps.',
    gender: 'female',
    blood_group: 'A+',
    date_of_birth: '1999-07-14T12:00:00.000Z',
    ...rajshahi,
    who_can_see_friends: 'FRIENDS',
    appLock: { passcode: hashSecret('135790'), updatedAt: '2025-01-05T08:00:00.000Z' },
    isWarned: true,
    extraCounts: { followers: 18400, following: 95, friends: 240, posts: 0 },
  },
  {
    id: 104,
    user_id: 'u-rafiq',
    username: 'rafiq.islam',
    name: 'Rafiq Islam',
    bio: 'গাড়ি চালাই, গান শুনি।',
    gender: 'male',
    blood_group: 'AB+',
    date_of_birth: '1988-04-30T12:00:00.000Z',
    ...cumilla,
    isRestricted: true,
    restrictionReason: 'Several posts were copied from other people.',
    extraCounts: { followers: 1480, following: 620, friends: 530, posts: 0 },
  },
  {
    id: 105,
    user_id: 'u-sumaiya',
    username: 'sumaiya_c',
    name: 'Sumaiya Chowdhury',
    bio: 'For friends only.',
    gender: 'female',
    blood_group: 'O-',
    date_of_birth: '2000-12-09T12:00:00.000Z',
    ...sylhet,
    is_private_profile: true,
    extraCounts: { followers: 88, following: 120, friends: 74, posts: 0 },
  },
  {
    id: 106,
    user_id: 'u-moushumi',
    username: 'moushumi.das',
    name: 'মৌসুমী দাস',
    bio: 'নীরবতাও একটা উত্তর।',
    gender: 'female',
    blood_group: 'A-',
    date_of_birth: '1992-05-17T12:00:00.000Z',
    ...barishal,
    allow_friend_requests: 'NO_ONE',
    allow_messages_from: 'NO_ONE',
    extraCounts: { followers: 302, following: 12, friends: 40, posts: 0 },
  },
  {
    id: 107,
    user_id: 'u-arif',
    username: 'arif.mahmud',
    name: 'Arif Mahmud',
    bio: 'রিয়াদ থেকে, but the heart is in Noakhali.',
    gender: 'male',
    blood_group: 'B-',
    date_of_birth: '1985-09-25T12:00:00.000Z',
    ...riyadh,
    country: 'SA',
    phone_number: '+966500000107',
    extraCounts: { followers: 960, following: 210, friends: 350, posts: 0 },
  },
  {
    id: 108,
    user_id: 'u-jahid',
    username: 'jahid.hasan',
    name: 'Jahid Hasan',
    bio: 'Buy, sell, repeat.',
    gender: 'male',
    blood_group: 'O+',
    date_of_birth: '1996-01-11T12:00:00.000Z',
    ...khulna,
    extraCounts: { followers: 31, following: 1900, friends: 12, posts: 0 },
  },
  {
    id: 109,
    user_id: 'u-ayesha',
    username: 'ayesha.s',
    name: 'Ayesha Siddika',
    bio: 'Blood donor, eleven times so far. রক্ত দিন।',
    gender: 'female',
    blood_group: 'O+',
    ...dhanmondi,
    phone_number: undefined,
    online: true,
    extraCounts: { followers: 540, following: 230, friends: 310, posts: 0 },
  },
  {
    id: 110,
    user_id: 'u-kamal',
    username: 'kamal.u',
    name: 'Kamal Uddin',
    email: undefined,
    image: undefined,
    isProfileComplete: false,
  },
]

/** Fifty more people, with the ids 201 to 250, to fill long lists and the friend suggestions. */
const strangerNames = `
Sadia Islam|সাদিয়া ইসলাম|Imran Khan|রাকিব হাসান|Tasnim Jahan|Mehedi Hasan|নুসরাত তাবাসসুম
Shakil Ahmed|Lamia Rahman|আব্দুল করিম|Fahim Faisal|Israt Sultana|সজীব রায়|Riad Hossain|Maliha Noor
তানিয়া আক্তার|Zahid Sarker|Priya Saha|মাহমুদুল হক|Ruma Begum|Ashik Mia|শারমিন সুলতানা|Nayeem Uddin
Jannat Ara|Biplob Dey|ফারহানা ইয়াসমিন|Sabbir Alam|Mitu Akter|অমিত সাহা|Tuhin Reza|Sharmin Lucky
কামরুল ইসলাম|Anika Tabassum|Hasib Chowdhury|রুবিনা খাতুন|Palash Barua|Nadia Afrin|সোহেল রানা
Orin Haque|Delwar Hossain|Tahmina Rahman|আরিফা জামান|Rezaul Karim|Sumona Roy|ইমতিয়াজ আহমেদ
Keya Moni|Shuvo Das|নাফিসা কামাল|Mahin Sikder|Bristi Ghosh`
  .trim()
  .split(/[|\n]/)

const bloodGroups = ['A+', 'B+', 'O+', 'AB+', 'A-', 'B-', 'O-', 'AB-']

/**
 * Everything follows from the index, so each start gives the same people. Index 30, for example,
 * has the id 231, the birth date 1985-04-15 and 1110 % 900 = 210 followers. The month stays
 * between 1 and 9, which is why a fixed 0 can precede it. Names in Latin letters become usernames
 * like `sadia.islam`; others get `bondhu_` and the id. Only the first space is replaced, which is
 * enough for names of two words. Indexes 0, 17 and 34 are verified.
 */
const createStranger = (name: string, index: number): NewPersonFields => ({
  id: 201 + index,
  user_id: `u-p${201 + index}`,
  username: /^[a-z ]+$/i.test(name)
    ? name.toLowerCase().replace(' ', '.')
    : `bondhu_${201 + index}`,
  name,
  gender: index % 2 ? 'male' : 'female',
  blood_group: bloodGroups[index % bloodGroups.length],
  date_of_birth: `${1980 + (index % 25)}-0${1 + (index % 9)}-15T12:00:00.000Z`,
  ...places[index % places.length],
  is_verified: index % 17 === 0,
  extraCounts: {
    followers: (index * 37) % 900,
    following: (index * 13) % 400,
    friends: index,
    posts: 0,
  },
})

export function seedPeople(state: ServerState): Person[] {
  // Hashed once and shared, since the same password and salt give the same hash for everybody.
  const password = hashSecret(seedPassword)
  // The order matters: `...sample` comes last, so a sample's own values replace the defaults.
  // Person 101 joined 700 - 101 = 599 days before the start and was last active 1 * 11 + 3 = 14
  // minutes before it. Even the newest person, 250, joined 450 days before, earlier than the
  // sample pages. The phone numbers count on ids of three digits.
  return [...mainPeople, ...strangerNames.map(createStranger)].map((sample) =>
    newPerson(
      {
        password,
        email: `${sample.username}@tarnivel.test`,
        phone_number: `+8801700000${sample.id}`,
        image: `/media/portraits/${sample.id}.jpg`,
        created_at: state.ago({ days: 700 - sample.id }),
        last_active_at: state.ago({ minutes: (sample.id % 50) * 11 + 3 }),
        ...sample,
      },
      state.ago({}),
    ),
  )
}
