import { toBengaliDigits } from '@/Core/digits'
import type { Language } from './translator'

/**
 * The server writes errors, wallet entries and push messages in English only. The keys have to
 * match its texts exactly; "{}" stands for a value, in the same order in both languages.
 */
const BENGALI: Record<string, string> = {
  // Signing in and signing up
  'Not in your country yet': 'আপনার দেশে এখনো চালু হয়নি',
  'Tarnivel is open in Bangladesh and a few other countries.':
    'টার্নিভেল এখন বাংলাদেশ ও আরও কয়েকটি দেশে চালু আছে।',
  'The account or the password is wrong.': 'অ্যাকাউন্ট বা পাসওয়ার্ড ঠিক নয়।',
  'This code is wrong or too old.': 'কোডটি ভুল, অথবা এর সময় শেষ।',
  'That was wrong too often. Please wait a quarter of an hour.':
    'অনেকবার ভুল হয়েছে। পনেরো মিনিট পরে আবার চেষ্টা করুন।',
  'You asked for too many codes. Please wait a minute.':
    'অনেকবার কোড চাওয়া হয়েছে। এক মিনিট পরে আবার চেষ্টা করুন।',
  'If there is such an account, a code is on its way.': 'এমন অ্যাকাউন্ট থাকলে একটি কোড পাঠানো হয়েছে।',
  'This account exists already.': 'এই অ্যাকাউন্ট আগে থেকেই আছে।',
  'This account exists already. Its password is another one.':
    'এই অ্যাকাউন্ট আগে থেকেই আছে, তবে পাসওয়ার্ড আলাদা।',
  'Somebody else uses this e-mail address or number.': 'এই ইমেইল বা নম্বর আরেকজন ব্যবহার করছেন।',
  'This is no e-mail address.': 'ইমেইল ঠিকানাটি ঠিক নয়।',
  'Please enter an e-mail address or a mobile number.': 'ইমেইল বা মোবাইল নম্বর দিন।',
  'Please choose a password.': 'একটি পাসওয়ার্ড দিন।',
  'A password has at least {} characters.': 'পাসওয়ার্ডে অন্তত {}টি অক্ষর লাগবে।',
  'Your current password is wrong.': 'বর্তমান পাসওয়ার্ডটি ঠিক নয়।',
  'A passcode has six digits.': 'পিন ৬ সংখ্যার হতে হবে।',
  'This login could not be confirmed.': 'এই লগইন নিশ্চিত করা যায়নি।',
  'This login request is no longer available.': 'এই লগইনের অনুরোধটি আর নেই।',
  'This login request has already been answered.': 'এই লগইনের উত্তর আগেই দেওয়া হয়েছে।',
  'Only another device that you trust can decide this.':
    'শুধু আপনার বিশ্বস্ত অন্য একটি ডিভাইস থেকে এর উত্তর দেওয়া যায়।',
  'Please approve this login on a device that you have used before.':
    'আগে ব্যবহার করেছেন এমন একটি ডিভাইস থেকে এই লগইন অনুমোদন করুন।',
  'Waiting for your other device.': 'আপনার অন্য ডিভাইসের উত্তরের অপেক্ষা।',
  'Your other device has approved this login.': 'আপনার অন্য ডিভাইস থেকে লগইনটি অনুমোদন করা হয়েছে।',
  'Your other device has declined this login.': 'আপনার অন্য ডিভাইস থেকে লগইনটি ফিরিয়ে দেওয়া হয়েছে।',
  'Nobody answered in time.': 'সময়মতো কোনো উত্তর আসেনি।',
  'New device.': 'নতুন ডিভাইস।',
  'This device has not been used to log in before.': 'এই ডিভাইস থেকে আগে কখনো লগইন করা হয়নি।',
  'Far from where you usually log in.': 'আপনি সাধারণত যেখান থেকে লগইন করেন, সেখান থেকে অনেক দূরে।',
  'This device is not logged in.': 'এই ডিভাইসটি লগইন করা নেই।',

  // People
  'This user name is taken.': 'এই ইউজারনেম আরেকজন ব্যবহার করছেন।',
  'A user name has 3 to 30 letters, digits, dots or underscores, and at least one letter.':
    'ইউজারনেমে ৩ থেকে ৩০টি ইংরেজি অক্ষর, সংখ্যা, ডট বা আন্ডারস্কোর থাকবে, আর অন্তত একটি অক্ষর।',
  'This person is not available.': 'এই অ্যাকাউন্টটি আর নেই।',
  'This person takes no friend requests.': 'তিনি এখন ফ্রেন্ড রিকোয়েস্ট নিচ্ছেন না।',
  'You have asked this person already.': 'আপনি আগেই রিকোয়েস্ট পাঠিয়েছেন।',
  'Only the person who was asked can accept this request.':
    'যাঁকে রিকোয়েস্ট পাঠানো হয়েছে, শুধু তিনিই এটি গ্রহণ করতে পারেন।',
  'This is not your friendship.': 'এই রিকোয়েস্টটি আপনার নয়।',
  'This request is not available.': 'রিকোয়েস্টটি আর নেই।',
  'This person does not show this list.': 'তিনি এই তালিকা কাউকে দেখান না।',
  'This is you.': 'এটি আপনার নিজের অ্যাকাউন্ট।',
  'You can not block yourself.': 'নিজেকে ব্লক করা যায় না।',
  'Please say what is wrong.': 'কী সমস্যা, তা জানান।',
  'This is no birthday.': 'জন্মতারিখটি ঠিক নয়।',
  'You can only change your own profile.': 'শুধু নিজের প্রোফাইল বদলানো যায়।',
  'Please choose a video.': 'একটি ভিডিও বেছে নিন।',
  'A profile has at most {} covers.': 'প্রোফাইলে সর্বোচ্চ {}টি কভার রাখা যায়।',
  'The list of covers could not be read.': 'কভারগুলো সেভ করা যায়নি। আবার চেষ্টা করুন।',

  // Pages
  'This page is not available.': 'পেজটি আর নেই।',
  'You have no right to do this for the page.': 'পেজের হয়ে এটি করার অনুমতি আপনার নেই।',
  'You have no access to this page.': 'এই পেজে আপনার অ্যাক্সেস নেই।',
  'This page belongs to this person.': 'তিনি নিজেই এই পেজের মালিক।',
  'This person is invited already.': 'তাঁকে আগেই আমন্ত্রণ জানানো হয়েছে।',
  'This person has no access to the page.': 'এই পেজে তাঁর অ্যাক্সেস নেই।',
  'This invitation is not available.': 'আমন্ত্রণটি আর নেই।',
  'This invitation is for somebody else.': 'এই আমন্ত্রণ অন্য কারও জন্য।',
  'This invitation was answered already.': 'এই আমন্ত্রণের উত্তর আগেই দেওয়া হয়েছে।',
  'Please accept or reject the invitation.': 'আমন্ত্রণটি গ্রহণ করুন বা ফিরিয়ে দিন।',
  'The links could not be read.': 'লিংকগুলো সেভ করা যায়নি। আবার চেষ্টা করুন।',

  // Posts, comments and stories
  'This post is not available.': 'পোস্টটি আর নেই।',
  'This photo is not available.': 'ছবিটি আর নেই।',
  'This post looks like spam.': 'পোস্টটি স্প্যাম মনে হচ্ছে।',
  'This kind of post is not known.': 'এই ধরনের পোস্ট দেওয়া যায় না।',
  'Only photos and videos can be posted.': 'শুধু ছবি ও ভিডিও পোস্ট করা যায়।',
  'Please write something or add a photo.': 'কিছু লিখুন বা একটি ছবি দিন।',
  'A post needs a text or a photo.': 'পোস্টে লেখা বা ছবি থাকতে হবে।',
  'A Flick needs a photo of each camera.': 'ফ্লিকের জন্য দুই ক্যামেরার ছবিই লাগবে।',
  'Please choose a blood group.': 'রক্তের গ্রুপ বেছে নিন।',
  'Please choose a category.': 'ক্যাটাগরি বেছে নিন।',
  'Only the author can promote this post.': 'শুধু যাঁর পোস্ট, তিনিই এটি প্রমোট করতে পারেন।',
  'Only the author can {} this post.': 'শুধু যাঁর পোস্ট, তিনিই এটি করতে পারেন।',
  'Please write a comment.': 'একটি মন্তব্য লিখুন।',
  'This is no picture.': 'ফাইলটি কোনো ছবি নয়।',
  'This comment is not available.': 'মন্তব্যটি আর নেই।',
  'This comment belongs to another post.': 'মন্তব্যটি অন্য একটি পোস্টের।',
  'You can only delete your own comments.': 'শুধু নিজের মন্তব্য মুছে ফেলা যায়।',
  'This story is no longer there.': 'স্টোরিটি আর নেই।',
  'This story is not available.': 'স্টোরিটি আর নেই।',
  'Only the author can do this.': 'শুধু যাঁর স্টোরি, তিনিই এটি করতে পারেন।',
  'Please write something.': 'কিছু লিখুন।',
  'Please choose a photo or video.': 'একটি ছবি বা ভিডিও বেছে নিন।',
  'Please choose a reaction.': 'একটি রিঅ্যাকশন বেছে নিন।',
  'Nobody reacts to their own story.': 'নিজের স্টোরিতে রিঅ্যাকশন দেওয়া যায় না।',
  'This notification is not available.': 'নোটিফিকেশনটি আর নেই।',

  // Files
  'This upload is gone.': 'আপলোডটি আর নেই। ফাইলটি আবার বেছে নিন।',
  'This upload is not available.': 'আপলোডটি আর নেই। ফাইলটি আবার বেছে নিন।',
  'This part of the file could not be read.': 'ফাইলের একটি অংশ ঠিকমতো পৌঁছায়নি। আবার চেষ্টা করুন।',
  'The upload goes on at another place.': 'ফাইলের একটি অংশ ঠিকমতো পৌঁছায়নি। আবার চেষ্টা করুন।',
  'A part of the file is still missing.': 'ফাইলের একটি অংশ এখনো পৌঁছায়নি। আবার চেষ্টা করুন।',
  'The file is larger than it was said to be.': 'ফাইলটি ঠিকমতো পৌঁছায়নি। আবার বেছে নিন।',
  'The upload is not complete. Please choose the file again.':
    'আপলোড শেষ হয়নি। ফাইলটি আবার বেছে নিন।',
  'This file is empty.': 'ফাইলটি খালি।',
  'This file is too large. The most is {} MB.': 'ফাইলটি বেশি বড়। সর্বোচ্চ {} MB দেওয়া যায়।',
  'Please choose a file.': 'একটি ফাইল বেছে নিন।',

  // Chats
  'This chat is not available.': 'চ্যাটটি আর নেই।',
  'This message is not available.': 'মেসেজটি আর নেই।',
  'This message was deleted.': 'মেসেজটি মুছে ফেলা হয়েছে।',
  'This message is too old to be changed.': 'মেসেজটি অনেক পুরোনো, তাই আর বদলানো যাবে না।',
  'You can only change your own messages.': 'শুধু নিজের মেসেজ বদলানো যায়।',
  'You can not write to yourself.': 'নিজেকে মেসেজ পাঠানো যায় না।',
  'This user is not accepting messages right now.': 'তিনি এখন মেসেজ নিচ্ছেন না।',
  'Unblock this chat before you write.': 'লিখতে হলে আগে আনব্লক করুন।',
  'Accept the request before you write.': 'লিখতে হলে আগে রিকোয়েস্টটি গ্রহণ করুন।',
  'Wait until the other person accepts your request.': 'তিনি রিকোয়েস্ট গ্রহণ করলে লিখতে পারবেন।',
  'Only the other side can accept this request.':
    'যাঁকে রিকোয়েস্ট পাঠানো হয়েছে, শুধু তিনিই এটি গ্রহণ করতে পারেন।',

  // Requests for blood, food and things
  'This post asks for nothing and offers nothing.': 'এই পোস্টে সাড়া দেওয়ার কিছু নেই।',
  'This is your own request.': 'এটি আপনার নিজের অনুরোধ।',
  'This request is closed.': 'অনুরোধটি বন্ধ হয়ে গেছে।',
  'You have answered this request already.': 'আপনি আগেই এই অনুরোধে সাড়া দিয়েছেন।',
  'This answer is not available.': 'এই সাড়াটি আর নেই।',
  'This answer was decided on already.': 'এই সাড়ার সিদ্ধান্ত আগেই নেওয়া হয়েছে।',
  'Only who made the request can accept or decline answers.':
    'যিনি অনুরোধ করেছেন, শুধু তিনিই সাড়া গ্রহণ করতে বা ফিরিয়ে দিতে পারেন।',

  // Contests
  'This contest is not available.': 'কনটেস্টটি আর নেই।',
  'This contest is over.': 'কনটেস্টটি শেষ হয়ে গেছে।',
  'This contest is not open.': 'কনটেস্টটি এখন খোলা নেই।',
  'This contest does not take this kind of post.': 'এই কনটেস্টে এ ধরনের পোস্ট দেওয়া যায় না।',
  'You have entered this contest already.': 'আপনি আগেই এই কনটেস্টে যোগ দিয়েছেন।',
  'This post takes part in no contest.': 'এই পোস্ট কোনো কনটেস্টে নেই।',
  'Only verified people and pages can hold a contest.':
    'শুধু ভেরিফায়েড প্রোফাইল ও পেজ থেকে কনটেস্ট আয়োজন করা যায়।',
  'A contest needs a prize.': 'অন্তত একটি পুরস্কার দিন।',
  'A contest must end in the future.': 'সামনের কোনো তারিখ বেছে নিন।',
  'The cover must be a photo.': 'কভারের জন্য একটি ছবি দিন।',

  // Wallet, earnings and the badge
  'Not enough available balance in wallet.': 'ওয়ালেটে যথেষ্ট টাকা নেই।',
  'You have not earned that much yet.': 'আপনার আয় এখনো এত হয়নি।',
  'Your monetization is restricted.': 'আপনার মনিটাইজেশন বন্ধ রাখা হয়েছে।',
  'You need {} followers to earn from your posts.': 'পোস্ট থেকে আয় করতে {} ফলোয়ার দরকার।',
  'Please say whether to switch it on.': 'চালু করবেন কি না, তা বেছে নিন।',
  'Recharging is open in Bangladesh only.': 'রিচার্জ এখন শুধু বাংলাদেশে করা যায়।',
  'You can recharge {} to {} dollars.': '{} থেকে {} ডলার রিচার্জ করা যায়।',
  'The smallest withdrawal is {} dollars.': 'কমপক্ষে {} ডলার তুলতে হবে।',
  'Please choose where the money goes.': 'টাকা কোন অ্যাকাউন্টে যাবে, বেছে নিন।',
  'This account number is not complete.': 'অ্যাকাউন্ট নম্বরটি পুরো লেখা হয়নি।',
  'This payout method is not available.': 'টাকা পাওয়ার এই অ্যাকাউন্টটি আর নেই।',
  'This payment is not available.': 'এই পেমেন্টটি আর নেই।',
  'This payment is for somebody else.': 'এই পেমেন্ট অন্য কারও।',
  'Please choose how the payment ends.': 'পেমেন্ট কীভাবে শেষ হবে, বেছে নিন।',
  'Please choose a plan.': 'একটি প্ল্যান বেছে নিন।',
  'Please add photos of both sides of your ID.': 'আইডির দুই দিকের ছবি দিন।',
  'A badge shows people that it is really you.': 'ব্যাজ দেখে সবাই বোঝেন, এটি সত্যিই আপনি।',
  'Your payment has arrived.': 'আপনার পেমেন্ট পাওয়া গেছে।',
  'Your payment has arrived and is waiting for approval.':
    'আপনার পেমেন্ট পাওয়া গেছে, অনুমোদনের অপেক্ষায় আছে।',
  'You have cancelled the payment. Nothing was charged.':
    'আপনি পেমেন্ট বাতিল করেছেন। কোনো টাকা কাটা হয়নি।',
  'The payment did not go through. Nothing was charged.': 'পেমেন্ট হয়নি। কোনো টাকা কাটা হয়নি।',
  'The payment failed.': 'পেমেন্ট হয়নি।',
  'The payment was cancelled.': 'পেমেন্ট বাতিল করা হয়েছে।',

  // Wallet entries
  'Recharge by hosted checkout': 'অনলাইনে রিচার্জ',
  'Recharge by {}': 'রিচার্জ: {}',
  'Withdrawal to {}': 'টাকা তোলা: {}',
  'Withdrawal returned to your earnings': 'তোলার টাকা আপনার আয়ে ফেরত এসেছে',
  'Earnings of your posts': 'আপনার পোস্টের আয়',
  'Promotion: {}': 'প্রমোট: {}',
  'Unused budget of a promotion': 'প্রমোটের বেঁচে যাওয়া টাকা ফেরত',
  'Verified badge, one month': 'ভেরিফায়েড ব্যাজ, এক মাস',
  'Verified badge, one year': 'ভেরিফায়েড ব্যাজ, এক বছর',

  // Advertisements
  'You can only promote posts that everyone can see.':
    'যে পোস্ট সবাই দেখতে পান, শুধু সেটিই প্রমোট করা যায়।',
  'A campaign cannot run in the past.': 'সামনের কোনো তারিখ বেছে নিন।',
  'This is too short or too long for a campaign.': 'ক্যাম্পেইনের সময় বেশি কম বা বেশি লম্বা।',
  'This budget is too small or too large.': 'বাজেট বেশি কম বা বেশি বড়।',
  'This button needs a link that works.': 'এই বাটনের জন্য একটি সঠিক লিংক দিন।',
  'This campaign is not available.': 'ক্যাম্পেইনটি আর নেই।',
  'This campaign belongs to another post.': 'ক্যাম্পেইনটি অন্য একটি পোস্টের।',
  'This campaign is over. Please start a new one.': 'ক্যাম্পেইনটি শেষ। নতুন একটি শুরু করুন।',
  'This campaign is over, or has not begun.': 'ক্যাম্পেইনটি শেষ, অথবা এখনো শুরু হয়নি।',
  'Please choose what to do with the campaign.': 'ক্যাম্পেইনটি নিয়ে কী করবেন, বেছে নিন।',

  // Support
  'Please choose a topic.': 'একটি বিষয় বেছে নিন।',
  'Please describe your issue.': 'সমস্যাটি লিখুন।',
  'Please write a message.': 'একটি মেসেজ লিখুন।',
  'Please send no more than {} photos.': 'সর্বোচ্চ {}টি ছবি দেওয়া যায়।',
  'Only photos and a video can be sent along.': 'শুধু ছবি ও একটি ভিডিও দেওয়া যায়।',
  'This ticket is not available.': 'টিকিটটি আর নেই।',
  'This ticket is closed. Please open a new one.': 'এই টিকিট বন্ধ হয়ে গেছে। নতুন একটি খুলুন।',

  // Push messages
  '{} reacted to your post.': '{} আপনার পোস্টে রিঅ্যাক্ট করেছেন।',
  '{} commented on your post.': '{} আপনার পোস্টে মন্তব্য করেছেন।',
  '{} replied to your comment.': '{} আপনার মন্তব্যের উত্তর দিয়েছেন।',
  '{} follows {}.': '{} {} পেজটি ফলো করেছেন।',
  '{} sent you a message.': '{} আপনাকে একটি মেসেজ পাঠিয়েছেন।',
  '{} reacted to your story.': '{} আপনার স্টোরিতে রিঅ্যাক্ট করেছেন।',
  '{} wants to be your friend.': '{} আপনাকে ফ্রেন্ড রিকোয়েস্ট পাঠিয়েছেন।',
  '{} accepted your friend request.': '{} আপনার ফ্রেন্ড রিকোয়েস্ট গ্রহণ করেছেন।',
  '{} invites you to help with {}.': '{} আপনাকে {} পেজ চালাতে আমন্ত্রণ জানিয়েছেন।',
  '{} now helps with {}.': '{} এখন {} পেজ চালাতে সাহায্য করছেন।',
  '{} declined to help manage {}.': '{} {} পেজ চালানোর আমন্ত্রণ ফিরিয়ে দিয়েছেন।',
  'Somebody near you needs your blood group.': 'আপনার কাছেই একজনের আপনার গ্রুপের রক্ত দরকার।',
  '{} answered your request.': '{} আপনার অনুরোধে সাড়া দিয়েছেন।',
  '{} accepted your offer.': '{} আপনার সাড়া গ্রহণ করেছেন।',
  '{} declined your offer.': '{} আপনার সাড়া ফিরিয়ে দিয়েছেন।',
  'A new device wants to log in to your account.':
    'নতুন একটি ডিভাইস থেকে আপনার অ্যাকাউন্টে লগইনের চেষ্টা হচ্ছে।',
  'Your post is being prepared.': 'আপনার পোস্ট তৈরি হচ্ছে।',
  'Your post is online.': 'আপনার পোস্ট হয়ে গেছে।',
  'Your post is being reviewed.': 'আপনার পোস্ট যাচাই করা হচ্ছে।',
  'Your post was removed.': 'আপনার পোস্ট সরিয়ে ফেলা হয়েছে।',
  'You are verified now.': 'আপনি এখন ভেরিফায়েড।',
  'Your verification was declined.': 'আপনার ভেরিফিকেশনের আবেদন গ্রহণ করা হয়নি।',
  'Please send your documents again.': 'আপনার কাগজপত্র আবার পাঠান।',
  'Your contest is open.': 'আপনার কনটেস্ট চালু হয়েছে।',
  'Your contest was declined.': 'আপনার কনটেস্ট গ্রহণ করা হয়নি।',
  'Your earnings are at risk.': 'আপনার আয় বন্ধ হয়ে যেতে পারে।',
  'Your earnings are on hold.': 'আপনার আয় আপাতত বন্ধ আছে।',
  'Your top-up has arrived.': 'আপনার রিচার্জ হয়ে গেছে।',
  'Your top-up was declined.': 'আপনার রিচার্জ গ্রহণ করা হয়নি।',
  'Your withdrawal was approved.': 'আপনার টাকা তোলার অনুরোধ অনুমোদন করা হয়েছে।',
  'Your withdrawal was declined.': 'আপনার টাকা তোলার অনুরোধ গ্রহণ করা হয়নি।',
  'Your withdrawal was paid out.': 'আপনার টাকা পাঠানো হয়েছে।',
  'Your ad is getting clicks.': 'আপনার বিজ্ঞাপনে ক্লিক আসছে।',
  'Your campaign has ended.': 'আপনার ক্যাম্পেইন শেষ হয়েছে।',
  'Something new happened.': 'নতুন কিছু ঘটেছে।',

  // Errors for invalid requests, which the app should not send
  'Please fill in "{}".': 'কিছু তথ্য বাকি আছে।',
  'Please choose one of these: {}.': 'তালিকা থেকে একটি বেছে নিন।',
}

/** Fixed words that the server inserts for "{}". */
const VALUES: Record<string, string> = {
  Somebody: 'কেউ একজন',
  'your page': 'আপনার',
  bKash: 'বিকাশ',
  Nagad: 'নগদ',
  Rocket: 'রকেট',
}

function matchValues(text: string, template: string): string[] | undefined {
  const parts = template.split('{}').map((part) => part.replace(/[.?]/g, '\\$&'))
  return new RegExp(`^${parts.join('([^]+?)')}$`).exec(text)?.slice(1)
}

const translateValue = (value = ''): string =>
  /^\d+$/.test(value) ? toBengaliDigits(value) : (VALUES[value] ?? value)

/** Translates a text from the server. Without a translation it stays English. */
export function translateServerText(text: string, language: Language): string {
  if (language !== 'bn') return text
  for (const [english, bengali] of Object.entries(BENGALI)) {
    if (english === text) return bengali
    const values = english.includes('{}') ? matchValues(text, english) : undefined
    if (values) return bengali.replace(/{}/g, () => translateValue(values.shift()))
  }
  return text
}
