/*
 * Answers place searches and names points on the map from a fixed table of places in Bangladesh.
 * The rows become `PLACES` once, when the module loads, and both exported functions scan that list
 * in full. A search compares normalised names, ranks the matches and cuts the list to the limit.
 * The reverse lookup measures the distance to each place and keeps the nearest one within reach.
 * Both build their visible text with `displayName`.
 */
import { distanceKm } from './distance'

type Place = { id: number; name: string; bengali: string; area: string; lat: number; lon: number }

/**
 * Areas shared by many rows. The country is not part of them, because `displayName` adds it.
 */
const DHAKA = 'Dhaka, Dhaka Division, 1200'
const CHATTOGRAM = 'Chattogram, Chattogram Division'
const SYLHET = 'Sylhet, Sylhet Division'

/** English name, Bengali name, surrounding area, latitude, longitude. */
const PLACE_ROWS: [string, string, string, number, number][] = [
  ['Dhaka', 'ঢাকা', 'Dhaka Division', 23.8103, 90.4125],
  ['Dhanmondi', 'ধানমন্ডি', DHAKA, 23.7461, 90.3742],
  ['Gulshan', 'গুলশান', DHAKA, 23.7925, 90.4078],
  ['Banani', 'বনানী', DHAKA, 23.794, 90.4043],
  ['Uttara', 'উত্তরা', DHAKA, 23.8759, 90.3795],
  ['Mirpur', 'মিরপুর', DHAKA, 23.8223, 90.3654],
  ['Mohammadpur', 'মোহাম্মদপুর', DHAKA, 23.7662, 90.3589],
  ['Motijheel', 'মতিঝিল', DHAKA, 23.733, 90.4172],
  ['Shahbag', 'শাহবাগ', DHAKA, 23.7381, 90.3957],
  ['New Market', 'নিউ মার্কেট', DHAKA, 23.7333, 90.3844],
  ['Farmgate', 'ফার্মগেট', DHAKA, 23.7577, 90.39],
  ['Tejgaon', 'তেজগাঁও', DHAKA, 23.7594, 90.3925],
  ['Hatirjheel', 'হাতিরঝিল', DHAKA, 23.7497, 90.4142],
  ['Mohakhali', 'মহাখালী', DHAKA, 23.7778, 90.4057],
  ['Badda', 'বাড্ডা', DHAKA, 23.7805, 90.4267],
  ['Bashundhara', 'বসুন্ধরা', DHAKA, 23.8193, 90.4526],
  ['Khilgaon', 'খিলগাঁও', DHAKA, 23.7516, 90.4255],
  ['Jatrabari', 'যাত্রাবাড়ী', DHAKA, 23.7104, 90.4349],
  ['Lalbagh', 'লালবাগ', DHAKA, 23.7189, 90.3881],
  ['Chawkbazar', 'চকবাজার', DHAKA, 23.7163, 90.3957],
  ['Sadarghat', 'সদরঘাট', DHAKA, 23.7055, 90.4111],
  ['Wari', 'ওয়ারী', DHAKA, 23.7176, 90.4196],
  ['Azimpur', 'আজিমপুর', DHAKA, 23.7271, 90.3844],
  ['Dhaka Medical College Hospital', 'ঢাকা মেডিকেল কলেজ হাসপাতাল', DHAKA, 23.7259, 90.3973],
  ['Savar', 'সাভার', 'Dhaka District, Dhaka Division', 23.8583, 90.2667],
  ['Keraniganj', 'কেরানীগঞ্জ', 'Dhaka District, Dhaka Division', 23.6833, 90.3125],
  ['Gazipur', 'গাজীপুর', 'Dhaka Division', 23.9999, 90.4203],
  ['Tongi', 'টঙ্গী', 'Gazipur, Dhaka Division', 23.8915, 90.4023],
  ['Narayanganj', 'নারায়ণগঞ্জ', 'Dhaka Division', 23.6238, 90.5],
  ['Sonargaon', 'সোনারগাঁও', 'Narayanganj, Dhaka Division', 23.6475, 90.598],
  ['Narsingdi', 'নরসিংদী', 'Dhaka Division', 23.9322, 90.7151],
  ['Munshiganj', 'মুন্সীগঞ্জ', 'Dhaka Division', 23.5422, 90.5305],
  ['Manikganj', 'মানিকগঞ্জ', 'Dhaka Division', 23.8644, 90.0047],
  ['Tangail', 'টাঙ্গাইল', 'Dhaka Division', 24.2513, 89.9167],
  ['Kishoreganj', 'কিশোরগঞ্জ', 'Dhaka Division', 24.4449, 90.7766],
  ['Faridpur', 'ফরিদপুর', 'Dhaka Division', 23.607, 89.8429],
  ['Gopalganj', 'গোপালগঞ্জ', 'Dhaka Division', 23.0051, 89.8266],
  ['Madaripur', 'মাদারীপুর', 'Dhaka Division', 23.1641, 90.1897],
  ['Rajbari', 'রাজবাড়ী', 'Dhaka Division', 23.7574, 89.6445],
  ['Chattogram', 'চট্টগ্রাম', 'Chattogram Division', 22.3569, 91.7832],
  ['Agrabad', 'আগ্রাবাদ', CHATTOGRAM, 22.3237, 91.8123],
  ['GEC Circle', 'জিইসি মোড়', CHATTOGRAM, 22.359, 91.8215],
  ['Patenga', 'পতেঙ্গা', CHATTOGRAM, 22.2356, 91.7914],
  ['Foy’s Lake', 'ফয়েজ লেক', CHATTOGRAM, 22.3692, 91.796],
  ['Sitakunda', 'সীতাকুণ্ড', CHATTOGRAM, 22.6186, 91.6615],
  ['Cox’s Bazar', 'কক্সবাজার', 'Chattogram Division', 21.4272, 92.0058],
  ['Inani Beach', 'ইনানী সৈকত', 'Cox’s Bazar, Chattogram Division', 21.2321, 92.0466],
  ['Teknaf', 'টেকনাফ', 'Cox’s Bazar, Chattogram Division', 20.8624, 92.3058],
  [
    'Saint Martin’s Island',
    'সেন্ট মার্টিন দ্বীপ',
    'Cox’s Bazar, Chattogram Division',
    20.6274,
    92.3226,
  ],
  ['Bandarban', 'বান্দরবান', 'Chattogram Division', 22.1953, 92.2184],
  ['Rangamati', 'রাঙ্গামাটি', 'Chattogram Division', 22.6533, 92.1753],
  ['Sajek Valley', 'সাজেক ভ্যালি', 'Rangamati, Chattogram Division', 23.382, 92.2938],
  ['Khagrachhari', 'খাগড়াছড়ি', 'Chattogram Division', 23.1193, 91.9847],
  ['Cumilla', 'কুমিল্লা', 'Chattogram Division', 23.4607, 91.1809],
  ['Noakhali', 'নোয়াখালী', 'Chattogram Division', 22.8696, 91.0995],
  ['Feni', 'ফেনী', 'Chattogram Division', 23.0159, 91.3976],
  ['Brahmanbaria', 'ব্রাহ্মণবাড়িয়া', 'Chattogram Division', 23.9571, 91.1119],
  ['Chandpur', 'চাঁদপুর', 'Chattogram Division', 23.2333, 90.6713],
  ['Lakshmipur', 'লক্ষ্মীপুর', 'Chattogram Division', 22.9425, 90.8412],
  ['Sylhet', 'সিলেট', 'Sylhet Division', 24.8949, 91.8687],
  ['Zindabazar', 'জিন্দাবাজার', SYLHET, 24.8952, 91.8697],
  ['Jaflong', 'জাফলং', SYLHET, 25.1635, 92.0175],
  ['Ratargul', 'রাতারগুল', SYLHET, 25.0079, 91.9197],
  ['Sreemangal', 'শ্রীমঙ্গল', 'Moulvibazar, Sylhet Division', 24.3065, 91.7296],
  ['Moulvibazar', 'মৌলভীবাজার', 'Sylhet Division', 24.4829, 91.7774],
  ['Sunamganj', 'সুনামগঞ্জ', 'Sylhet Division', 25.0658, 91.395],
  ['Habiganj', 'হবিগঞ্জ', 'Sylhet Division', 24.3749, 91.4155],
  ['Rajshahi', 'রাজশাহী', 'Rajshahi Division', 24.3745, 88.6042],
  ['Bogura', 'বগুড়া', 'Rajshahi Division', 24.8466, 89.3773],
  ['Pabna', 'পাবনা', 'Rajshahi Division', 24.0064, 89.2372],
  ['Natore', 'নাটোর', 'Rajshahi Division', 24.4206, 89.0003],
  ['Chapainawabganj', 'চাঁপাইনবাবগঞ্জ', 'Rajshahi Division', 24.5965, 88.2776],
  ['Khulna', 'খুলনা', 'Khulna Division', 22.8456, 89.5403],
  ['Jashore', 'যশোর', 'Khulna Division', 23.1664, 89.2081],
  ['Kushtia', 'কুষ্টিয়া', 'Khulna Division', 23.9013, 89.1205],
  ['Bagerhat', 'বাগেরহাট', 'Khulna Division', 22.6516, 89.7859],
  ['Sundarbans', 'সুন্দরবন', 'Khulna Division', 21.9497, 89.1833],
  ['Barishal', 'বরিশাল', 'Barishal Division', 22.701, 90.3535],
  ['Kuakata', 'কুয়াকাটা', 'Patuakhali, Barishal Division', 21.8167, 90.1183],
  ['Bhola', 'ভোলা', 'Barishal Division', 22.6859, 90.6482],
  ['Rangpur', 'রংপুর', 'Rangpur Division', 25.7439, 89.2752],
  ['Dinajpur', 'দিনাজপুর', 'Rangpur Division', 25.6217, 88.6354],
  ['Panchagarh', 'পঞ্চগড়', 'Rangpur Division', 26.3411, 88.5542],
  ['Mymensingh', 'ময়মনসিংহ', 'Mymensingh Division', 24.7471, 90.4203],
  ['Jamalpur', 'জামালপুর', 'Mymensingh Division', 24.9375, 89.9378],
  ['Netrokona', 'নেত্রকোণা', 'Mymensingh Division', 24.8709, 90.7279],
]

/**
 * Ids follow the row order: Dhaka is 7001, Dhanmondi 7002. A row added in the middle shifts the
 * ids of all rows after it.
 */
const PLACES: Place[] = PLACE_ROWS.map(([name, bengali, area, lat, lon], index) => ({
  id: 7001 + index,
  name,
  bengali,
  area,
  lat,
  lon,
}))

/**
 * A point farther than this from all places gets no name.
 */
const MAX_DISTANCE_KM = 100

/** Normalises a name for comparison: case, apostrophes and the older spellings of some towns. */
const normalizeName = (text: string): string =>
  text
    .normalize('NFC')
    .toLowerCase()
    .replace(/['’.]/g, '')
    .replace(/chittagong/g, 'chattogram')
    .replace(/comilla/g, 'cumilla')
    .replace(/jessore/g, 'jashore')
    .replace(/barisal/g, 'barishal')
    .trim()

/**
 * One Bengali character in `query` is enough to choose the Bengali name. The area stays English in
 * either case, as in "ঢাকা, Dhaka Division, Bangladesh".
 */
const displayName = (place: Place, query = ''): string => {
  const name = /[\u0980-\u09ff]/.test(query) ? place.bengali : place.name
  return `${name}, ${place.area}, Bangladesh`
}

/**
 * Coordinates are text here, unlike in `Place`, where they are numbers.
 */
type FoundPlace = { place_id: number; display_name: string; lat: string; lon: string }

/** Names in the result are Bengali if `text` is, but always English if `language` is "en". */
export const searchPlaces = (text: string, limit: number, language?: string): FoundPlace[] => {
  // Only the part before the first comma counts, so a full display name can be searched again:
  // "Uttara, Dhaka, Dhaka Division" becomes "uttara". Query and names go through the same
  // normalisation, which is why "Coxs bazar" and "Cox’s Bazar" meet as "coxs bazar".
  const query = normalizeName(text.split(',')[0] ?? '')
  // Every name starts with an empty string, so without this check a blank query would match the
  // whole table.
  if (!query) return []
  // Lower is better: 0 if a name starts with the query, 1 if a later word in it does, 2 if the
  // area starts with it, 3 for no match. "bazar" gives Cox’s Bazar rank 1. "dhaka" gives Dhaka
  // rank 0 and Gulshan rank 2, through its area.
  const rank = (place: Place): number => {
    const names = [normalizeName(place.name), normalizeName(place.bengali)]
    if (names.some((name) => name.startsWith(query))) return 0
    if (names.some((name) => name.includes(` ${query}`))) return 1
    return normalizeName(place.area).startsWith(query) ? 2 : 3
  }
  // Sorting is stable, so places of equal rank keep their order in the table. For "dhaka" that
  // puts the city before the hospital whose name also starts with it. The limit must be applied
  // after sorting, or better matches further down the table would be lost.
  return PLACES.map((place) => ({ place, rank: rank(place) }))
    .filter((match) => match.rank < 3)
    .sort((a, b) => a.rank - b.rank)
    .slice(0, limit)
    .map(({ place }) => ({
      place_id: place.id,
      display_name: displayName(place, language === 'en' ? '' : text),
      lat: String(place.lat),
      lon: String(place.lon),
    }))
}

/**
 * Returns an empty object, not undefined, when no place is near enough. The name is English, since
 * no query is passed on to `displayName`.
 */
export const findNearestPlace = (lat: number, lon: number): { display_name?: string } => {
  let nearest: Place | undefined
  // Starting at the limit instead of infinity makes the loop skip places that are too far away,
  // with no separate check afterwards.
  let nearestDistance = MAX_DISTANCE_KM
  for (const place of PLACES) {
    const distance = distanceKm(place, { lat, lon })
    // A place at exactly 100 km still counts, and of two places at the same distance the later row
    // wins.
    if (distance > nearestDistance) continue
    nearest = place
    nearestDistance = distance
  }
  return nearest ? { display_name: displayName(nearest) } : {}
}
