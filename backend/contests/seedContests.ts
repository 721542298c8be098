/*
 * Supplies the sample contests that fill the contest records. Samples are written in a short form
 * with plain reward texts, and the last step expands them into full contests with prizes, ranks
 * and default values. Dates are relative to the state's clock, so the mix of ended, running and
 * pending contests holds whenever the data is built.
 */
import { photo } from '../media/catalogue'
import type { ServerState } from '../state/serverState'
import type { Contest } from './contests'

/**
 * The omitted fields are filled in at the end of seedContests. Partial lets a sample set one of
 * them itself, as the pending ones do with status.
 */
type SampleContest = Omit<
  Contest,
  'type' | 'status' | 'winnerCount' | 'prizes' | 'createdAt' | 'updatedAt'
> &
  Partial<Contest> & { rewards: string[] }

/** The sample contests. Lists show the last one first. */
export function seedContests(state: ServerState): Contest[] {
  // A negative amount lies in the future: days: -5 ends a contest five days from now. The samples
  // cover the cases that isLive tells apart: co-dawn is approved but ended two days ago, co-green
  // has no end, co-tea ends within ten minutes, and co-ghats and co-pitha are pending. The contest
  // tests name several of these ids and their owners, so changing them breaks those tests.
  const samples: SampleContest[] = [
    {
      id: 'co-dawn',
      title: 'Old Dhaka at dawn',
      description: 'সূর্য ওঠার আগে পুরান ঢাকা। One photo, taken before seven in the morning.',
      coverImage: photo('old-town').url,
      startDate: state.ago({ days: 30 }),
      endDate: state.ago({ days: 2 }),
      allowedTypes: 'PHOTO',
      phone: 'dawn@tarnivel.test',
      creator: 218,
      rewards: ['A printed and framed photo', 'Breakfast for two in Chawkbazar'],
    },
    {
      id: 'co-green',
      title: 'Anything green',
      description: 'বারান্দা, মাঠ, রিকশা, ফুচকার টক: সবুজ হলেই চলবে।',
      startDate: state.ago({ days: 20 }),
      allowedTypes: 'ALL',
      phone: '+8801700000235',
      creator: 235,
      rewards: ['Twelve plants for your balcony'],
    },
    {
      id: 'co-tea',
      title: 'Tea break',
      description: 'Your tea and your face, a second apart. চা কেমন হলো, মুখ দেখেই বুঝব।',
      coverImage: photo('tea-garden').url,
      startDate: state.ago({ days: 12 }),
      endDate: state.ago({ minutes: -10 }),
      allowedTypes: 'FLICK',
      phone: '+8801700000201',
      creator: 201,
      rewards: ['A kilo of tea from Sreemangal', 'Half a kilo', 'A very good cup'],
    },
    {
      id: 'co-recipes',
      title: 'One-minute recipes',
      description: 'Show us something we can cook tonight. এক মিনিটের বেশি লাগলে সেটা অন্য রান্না।',
      coverImage: photo('biryani').url,
      startDate: state.ago({ days: 25 }),
      endDate: state.ago({ days: -12 }),
      allowedTypes: 'VIDEO',
      phone: 'rannaghor@tarnivel.test',
      website: 'https://rannaghor.example',
      creator: 101,
      page: 103,
      rewards: ['5,000 taka of groceries', 'A set of knives'],
    },
    {
      id: 'co-rain',
      title: 'Rain in Dhaka',
      description: 'বৃষ্টি নামলে শহরটা কেমন? One photo, no umbrella needed.',
      coverImage: photo('monsoon-street').url,
      type: 'PHOTOGRAPHY',
      startDate: state.ago({ days: 9 }),
      endDate: state.ago({ days: -5 }),
      allowedTypes: 'PHOTO',
      phone: '+8801700000102',
      creator: 102,
      rewards: ['10,000 taka', 'A waterproof bag for your phone', 'An umbrella, after all'],
    },
    {
      id: 'co-ghats',
      title: 'People of the ghats',
      description: 'মাঝি, কুলি, চাওয়ালা: নদীর ঘাটে যাঁদের সারা দিন কাটে।',
      coverImage: photo('river-boats').url,
      status: 'PENDING',
      startDate: state.ago({ hours: 7 }),
      endDate: state.ago({ days: -20 }),
      allowedTypes: 'PHOTO',
      phone: '+8801700000102',
      creator: 102,
      rewards: ['3,000 taka'],
    },
    {
      id: 'co-pitha',
      title: 'শীতের পিঠা',
      description: 'Your family’s pitha, from the first spoon of flour to the last crumb.',
      coverImage: photo('fuchka').url,
      status: 'PENDING',
      startDate: state.ago({ hours: 3 }),
      endDate: state.ago({ days: -30 }),
      allowedTypes: 'ALL',
      phone: 'rannaghor@tarnivel.test',
      creator: 101,
      page: 103,
      rewards: ['A clay stove', 'Ten kilos of date molasses'],
    },
  ]
  // The sample is spread last so that its own values win over the defaults: co-rain keeps its
  // PHOTOGRAPHY type and co-pitha its PENDING status. The rewards are taken out and do not reach
  // the contest. The three of co-tea become prizes ranked "1", "2" and "3", with a winnerCount of
  // 3.
  return samples.map(({ rewards, ...sample }) => ({
    type: 'SMALL_PHOTO',
    status: 'APPROVED',
    winnerCount: rewards.length,
    prizes: rewards.map((description, index) => ({ rank: String(index + 1), description })),
    createdAt: sample.startDate,
    updatedAt: sample.startDate,
    ...sample,
  }))
}
