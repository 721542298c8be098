import { names } from '@/Core/readers'

const OFFER_CATEGORY_ID =
  'product_request.categoryId product_request.category.id product_request.productCategoryId product_request.productCategory.id product_request.foodCategoryId product_request.foodCategory.id'

/**
 * Where a server post holds each value. The server sends posts in several shapes; the first name
 * that holds a value wins. Nothing else in the app knows these names.
 */
export const POST = {
  id: names('id post_id'),
  createdAt: names('created_at createdAt updated_at updatedAt'),
  content: names('content'),
  layout: names(
    'option layout edit_history.post_layout edit_history.layout edit_history.option editHistory.post_layout editHistory.layout editHistory.option',
  ),
  colours: names('categoryMetadata category_metadata'),
  sharedPost: names('original_post shared_post originalPost sharedPost parent_post parentPost'),
  sharedText: names('content postDetails'),

  likes: names(
    'likeCount like_count likes_count reactions_count reactionsCount total_reactions _count.likes _count.reactions',
  ),
  comments: names('commentCount comment_count comments_count total_comments _count.comments'),
  shares: names('shareCount share_count shares_count total_shares'),
  votes: names('vote_count voteCount'),
  views: names('view_count viewCount views _count.views'),
  reactionCounts: names('reaction_counts reactionCounts'),
  reactionType: names('reaction_type reactionType'),

  isPinned: names('is_pinned isPinned pinned'),
  isFollowing: names('is_following user.is_following'),
  friendship: names('friendship_status user.friendship_status'),

  declaredCategory: names('category post_category ai_category'),
  categoryType: names('category_type category.type'),
  categoryId: names(`categoryId category_id category.id ${OFFER_CATEGORY_ID}`),
  contest: names('contest Contest'),
  contestId: names('contestId contest_id contest.id Contest.id'),

  mediaUrl: names('media_url'),
  thumbnail: names('thumbnail_url'),
  width: names('media_width mediaWidth'),
  height: names('media_height mediaHeight'),
} as const

export const AUTHOR = {
  pageRef: names('page_id page.page_id page.id'),
  pageId: names('page.id'),
  pageImage: names('page_image page.image'),
  personImage: names('user.image author_image author.image'),
  name: names('page_name page.name user.name author_name author.name'),
  firstName: names('user.first_name'),
  lastName: names('user.last_name'),
  userId: names('user.user_id author_user_id user.id'),
  isVerified: names(
    'page_is_verified page.is_verified author_is_verified user.is_verified author.is_verified',
  ),
  isPrivate: names('user.is_private_profile user.is_private'),
} as const

export const MEDIA = {
  kind: names('media_type mediaType'),
  url: names('media_url mediaUrl url'),
  thumbnail: names('thumbnail_url thumbnail'),
  width: names('width media_width'),
  height: names('height media_height'),
} as const

export const REACTION = {
  name: names('type reaction_type reactionType name'),
  count: names('count _count._all _count total value'),
} as const

/** Both as the server sends a sound and as the app's records hold it. */
export const MUSIC = {
  key: names('musicKey music_id'),
  audioUrl: names('audioUrl audio_url'),
  isOriginal: names('isOriginalAudio is_original_audio'),
  thumbnail: names('thumbnail cover image sourcePost.thumbnail_url sourcePost.media_url'),
  owner: names('owner user'),
} as const

export const PERSON = {
  id: names('userId user_id id'),
} as const

export const COLOUR = {
  background: names('backgroundColor background_color bgColor'),
  text: names('textColor text_color'),
} as const

export const OFFER_CATEGORY = {
  type: names('category.type productCategory.type foodCategory.type'),
  word: names('category.slug category.name'),
  slugs: [
    'category.slug',
    'category.name',
    'productCategory.slug',
    'productCategory.name',
    'foodCategory.slug',
    'foodCategory.name',
  ].map(names),
} as const

export const BLOOD_REQUEST = {
  blood_group: names('blood_request.blood_group blood_group'),
  bag_count: names('blood_request.bag_count bag_count'),
  needed_date: names('blood_request.needed_date needed_at needed_date'),
  location: names('blood_request.location location'),
  hospital_name: names('blood_request.hospital_name hospital_name'),
  patient_name: names('blood_request.patient_name patient_name'),
  medical_condition: names('blood_request.medical_condition medical_condition'),
  status: names('blood_request.status status'),
  urgency_level: names('blood_request.urgency_level urgency_level'),
  contact_numbers: names('blood_request.contact_numbers contact_numbers'),
  contact: names('blood_request.contact'),
  notes: names('blood_request.notes blood_request.message message'),
  latitude: names('blood_request.latitude latitude'),
  longitude: names('blood_request.longitude longitude'),
} as const

export const OFFER = {
  title: names(
    'product_request.title product_title title categoryMetadata.title categoryMetadata.itemName categoryMetadata.foodType',
  ),
  categoryId: names(OFFER_CATEGORY_ID),
  category: names(
    'product_request.productCategory.name product_request.foodCategory.name product_request.category.name category.name category_name product_request.customCategory customCategory',
  ),
  customCategory: names('product_request.customCategory customCategory'),
  description: names(
    'product_request.description description categoryMetadata.description categoryMetadata.message',
  ),
  contact: names('product_request.contact contact categoryMetadata.contact'),
  quantity: names('product_request.quantity quantity'),
  price: names('product_request.price price'),
  is_free: names('product_request.is_free is_free'),
  condition: names('product_request.condition condition'),
  available_until: names('product_request.available_until available_until'),
  location: names('product_request.location location'),
  latitude: names('product_request.latitude latitude'),
  longitude: names('product_request.longitude longitude'),
  status: names('product_request.status status'),
} as const
