import { recordOrEmpty } from '@/Core/parsers'
import type { AnyRecord } from '@/Core/records'
import { mapBackendPostToFeedItem } from '@/Services/Posts/reading/mapPost'
import { count, MS, type Names, PICTURE, TIME, YES } from './names'

const parsePost = mapBackendPostToFeedItem
const readPostField = (field: string) => (raw: AnyRecord) => recordOrEmpty(parsePost(raw))[field]

export const POSTS: Names = {
  'a post': [
    parsePost,
    { id: 1, post_id: 'p' },
    {
      'created_at createdAt updated_at updatedAt': [TIME, MS, String(MS), '2026-12-31 10:00:00'],
      'likeCount like_count likes_count reactions_count reactionsCount total_reactions _count.likes _count.reactions':
        count(9),
      'commentCount comment_count comments_count total_comments _count.comments': count(8),
      'shareCount share_count shares_count total_shares': count(7),
      'view_count viewCount views _count.views': count(6),
      'vote_count voteCount': count(5),
      'reaction_counts reactionCounts reaction_counts.reactionCounts reactionCounts.reaction_counts':
        [[{ type: 'SAD', count: 4 }]],
      'reaction_type reactionType': ['SAD', ' sad '],
      'is_pinned isPinned pinned': YES,
      'is_18_plus is18Plus': YES,
      'is_following user.is_following': YES,
      'option layout edit_history.post_layout edit_history.layout edit_history.option editHistory.post_layout editHistory.layout editHistory.option':
        ['background', 'BACKGROUND'],
      'categoryMetadata category_metadata': [{ backgroundColor: '#123' }, { bgColor: '#123' }],
      'category post_category ai_category': ['art', 'Art ', { slug: 'art' }, { name: 'Art' }],
      'categoryId category_id': [3],
      'contest Contest': [{ id: 'c', title: 'Rain' }],
      'contestId contest_id': ['c-2'],
      'media_width mediaWidth': count(30),
      'media_height mediaHeight': count(20),
      'original_post shared_post originalPost sharedPost parent_post parentPost': [{ id: 2 }],
    },
  ],
  "a person's post": [
    parsePost,
    { id: 1 },
    {
      'user.user_id author_user_id': ['u'],
      'user.name author_name author.name user.first_name user.last_name': ['Ann'],
      'user.image author_image author.image': [PICTURE],
      'user.is_verified author_is_verified author.is_verified': YES,
      'user.is_private_profile user.is_private': YES,
    },
  ],
  "a page's post": [
    parsePost,
    { id: 1 },
    {
      'page_id page.page_id page.id': [9],
      'page_name page.name': ['Tea'],
      'page_image page.image': [PICTURE],
      'page_is_verified page.is_verified': YES,
    },
  ],
  'a photo': [
    (entry) => parsePost({ id: 1, media: [entry] }),
    { media_type: 'PHOTO' },
    {
      'media_url mediaUrl url': [PICTURE],
      'width media_width': count(30),
      'height media_height': count(20),
    },
  ],
  'a video': [
    readPostField('feelsData'),
    { id: 1 },
    { 'media.0 feelsData': [{ media_type: 'VIDEO', media_url: '/a.mp4', videoUrl: '/a.mp4' }] },
  ],
  "a video's picture": [
    readPostField('feelsData'),
    { id: 1, media: [{ media_type: 'VIDEO', media_url: '/a.mp4' }] },
    { 'thumbnail_url media.0.thumbnail_url media.0.thumbnail': [PICTURE] },
  ],
  "a post's sound": [
    readPostField('music'),
    { id: 1 },
    {
      'music.thumbnail music.cover music.image music.sourcePost.thumbnail_url music.sourcePost.media_url':
        [PICTURE],
      'music.user.user_id music.user.id': ['u'],
    },
  ],
  'reactions to a post': [
    (entry) => parsePost({ id: 1, reaction_counts: [entry] }),
    {},
    {
      'type reaction_type reactionType name': ['LOVE', 'love', 'FAV'],
      'count _count._all _count total value': count(4),
    },
  ],
  'a blood request': [
    parsePost,
    { id: 1, type: 'BLOOD_REQUEST' },
    {
      'blood_request.blood_group blood_group': ['A+'],
      'blood_request.bag_count bag_count': count(3),
      'blood_request.needed_date needed_at needed_date': [TIME, MS],
      'blood_request.location location': ['Dhaka'],
      'blood_request.hospital_name hospital_name': ['DMC'],
      'blood_request.patient_name patient_name': ['Sara'],
      'blood_request.medical_condition medical_condition': ['Dengue'],
      'blood_request.status status': ['FULFILLED'],
      'blood_request.urgency_level urgency_level': ['HIGH'],
      'blood_request.contact_numbers contact_numbers': [['017', '018']],
      'blood_request.notes blood_request.message message': ['Please'],
      'blood_request.latitude latitude': count(23),
      'blood_request.longitude longitude': count(90),
    },
  ],
  'an offer': [
    parsePost,
    { id: 1, type: 'DONATION_REQUEST', product_request: { category: { name: 'Rice' } } },
    {
      'product_request.title product_title title categoryMetadata.title categoryMetadata.itemName categoryMetadata.foodType':
        ['Rice'],
      'product_request.description description categoryMetadata.description categoryMetadata.message':
        ['Fresh'],
      'product_request.contact contact categoryMetadata.contact': ['017'],
      'product_request.quantity quantity': count(4),
      'product_request.price price': count(40),
      'product_request.is_free is_free': [false, 0, 'false'],
      'product_request.condition condition': ['NEW'],
      'product_request.available_until available_until': [TIME, MS],
      'product_request.location location': ['Dhaka'],
      'product_request.latitude latitude': count(23),
      'product_request.longitude longitude': count(90),
      'product_request.status status': ['CANCELLED'],
      'product_request.customCategory customCategory': ['Own'],
    },
  ],
  'what an offer is': [
    readPostField('product_request'),
    { id: 1, type: 'DONATION_REQUEST' },
    {
      'product_request.category.type product_request.productCategory.type product_request.foodCategory.type category_type category.type':
        ['FOOD', 'food'],
      'product_request.category.name product_request.productCategory.name product_request.foodCategory.name category.name category_name':
        ['Rice'],
    },
  ],
}
