import { fieldPaths } from '@/Core/parsers'

const OFFER_CATEGORY_ID_PATHS =
  'product_request.categoryId product_request.category.id product_request.productCategoryId product_request.productCategory.id product_request.foodCategoryId product_request.foodCategory.id'

/**
 * Where to find each value in a server post. The server sends posts in several shapes; the first
 * path that holds a value wins.
 */
export const POST_PATHS = {
  id: fieldPaths('id post_id'),
  createdAt: fieldPaths('created_at createdAt updated_at updatedAt'),
  content: fieldPaths('content'),
  layout: fieldPaths(
    'option layout edit_history.post_layout edit_history.layout edit_history.option editHistory.post_layout editHistory.layout editHistory.option',
  ),
  colours: fieldPaths('categoryMetadata category_metadata'),
  sharedPost: fieldPaths(
    'original_post shared_post originalPost sharedPost parent_post parentPost',
  ),
  contentOrDetails: fieldPaths('content postDetails'),

  likes: fieldPaths(
    'likeCount like_count likes_count reactions_count reactionsCount total_reactions _count.likes _count.reactions',
  ),
  comments: fieldPaths('commentCount comment_count comments_count total_comments _count.comments'),
  shares: fieldPaths('shareCount share_count shares_count total_shares'),
  votes: fieldPaths('vote_count voteCount'),
  views: fieldPaths('view_count viewCount views _count.views'),
  reactionCounts: fieldPaths('reaction_counts reactionCounts'),
  reactionType: fieldPaths('reaction_type reactionType'),

  isPinned: fieldPaths('is_pinned isPinned pinned'),
  isFollowing: fieldPaths('is_following user.is_following'),
  friendship: fieldPaths('friendship_status user.friendship_status'),

  declaredCategory: fieldPaths('category post_category ai_category'),
  categoryType: fieldPaths('category_type category.type'),
  categoryId: fieldPaths(`categoryId category_id category.id ${OFFER_CATEGORY_ID_PATHS}`),
  contest: fieldPaths('contest Contest'),
  contestId: fieldPaths('contestId contest_id contest.id Contest.id'),

  mediaUrl: fieldPaths('media_url'),
  thumbnail: fieldPaths('thumbnail_url'),
  width: fieldPaths('media_width mediaWidth'),
  height: fieldPaths('media_height mediaHeight'),
} as const

export const AUTHOR_PATHS = {
  pageRef: fieldPaths('page_id page.page_id page.id'),
  pageId: fieldPaths('page.id'),
  pageImage: fieldPaths('page_image page.image'),
  personImage: fieldPaths('user.image author_image author.image'),
  name: fieldPaths('page_name page.name user.name author_name author.name'),
  firstName: fieldPaths('user.first_name'),
  lastName: fieldPaths('user.last_name'),
  userId: fieldPaths('user.user_id author_user_id user.id'),
  isVerified: fieldPaths(
    'page_is_verified page.is_verified author_is_verified user.is_verified author.is_verified',
  ),
  isPrivate: fieldPaths('user.is_private_profile user.is_private'),
} as const

export const MEDIA_PATHS = {
  kind: fieldPaths('media_type mediaType'),
  url: fieldPaths('media_url mediaUrl url'),
  thumbnail: fieldPaths('thumbnail_url thumbnail'),
  width: fieldPaths('width media_width'),
  height: fieldPaths('height media_height'),
} as const

export const REACTION_PATHS = {
  name: fieldPaths('type reaction_type reactionType name'),
  count: fieldPaths('count _count._all _count total value'),
} as const

/** Where to find the values of a sound, in server records and in the app's own stored ones. */
export const MUSIC_PATHS = {
  key: fieldPaths('musicKey music_id'),
  audioUrl: fieldPaths('audioUrl audio_url'),
  isOriginal: fieldPaths('isOriginalAudio is_original_audio'),
  thumbnail: fieldPaths('thumbnail cover image sourcePost.thumbnail_url sourcePost.media_url'),
  owner: fieldPaths('owner user'),
} as const

export const PERSON_PATHS = {
  id: fieldPaths('userId user_id id'),
} as const

export const COLOUR_PATHS = {
  background: fieldPaths('backgroundColor background_color bgColor'),
  text: fieldPaths('textColor text_color'),
} as const

export const OFFER_CATEGORY_PATHS = {
  type: fieldPaths('category.type productCategory.type foodCategory.type'),
  slugOrName: fieldPaths('category.slug category.name'),
  slugs: [
    'category.slug',
    'category.name',
    'productCategory.slug',
    'productCategory.name',
    'foodCategory.slug',
    'foodCategory.name',
  ].map(fieldPaths),
} as const

export const BLOOD_REQUEST_PATHS = {
  blood_group: fieldPaths('blood_request.blood_group blood_group'),
  bag_count: fieldPaths('blood_request.bag_count bag_count'),
  needed_date: fieldPaths('blood_request.needed_date needed_at needed_date'),
  location: fieldPaths('blood_request.location location'),
  hospital_name: fieldPaths('blood_request.hospital_name hospital_name'),
  patient_name: fieldPaths('blood_request.patient_name patient_name'),
  medical_condition: fieldPaths('blood_request.medical_condition medical_condition'),
  status: fieldPaths('blood_request.status status'),
  urgency_level: fieldPaths('blood_request.urgency_level urgency_level'),
  contact_numbers: fieldPaths('blood_request.contact_numbers contact_numbers'),
  contact: fieldPaths('blood_request.contact'),
  notes: fieldPaths('blood_request.notes blood_request.message message'),
  latitude: fieldPaths('blood_request.latitude latitude'),
  longitude: fieldPaths('blood_request.longitude longitude'),
} as const

export const OFFER_PATHS = {
  title: fieldPaths(
    'product_request.title product_title title categoryMetadata.title categoryMetadata.itemName categoryMetadata.foodType',
  ),
  categoryId: fieldPaths(OFFER_CATEGORY_ID_PATHS),
  category: fieldPaths(
    'product_request.productCategory.name product_request.foodCategory.name product_request.category.name category.name category_name product_request.customCategory customCategory',
  ),
  customCategory: fieldPaths('product_request.customCategory customCategory'),
  description: fieldPaths(
    'product_request.description description categoryMetadata.description categoryMetadata.message',
  ),
  contact: fieldPaths('product_request.contact contact categoryMetadata.contact'),
  quantity: fieldPaths('product_request.quantity quantity'),
  price: fieldPaths('product_request.price price'),
  is_free: fieldPaths('product_request.is_free is_free'),
  condition: fieldPaths('product_request.condition condition'),
  available_until: fieldPaths('product_request.available_until available_until'),
  location: fieldPaths('product_request.location location'),
  latitude: fieldPaths('product_request.latitude latitude'),
  longitude: fieldPaths('product_request.longitude longitude'),
  status: fieldPaths('product_request.status status'),
} as const
