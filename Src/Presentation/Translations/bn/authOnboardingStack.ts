import type { TranslateEnglishAuthOnboarding } from '../en/authOnboardingStack'
import type { Translation } from '../keys'
import { profileSetup } from './profileSetup'
import { signIn } from './signIn'

export const TranslateBengaliAuthOnboarding: Translation<typeof TranslateEnglishAuthOnboarding> = {
  signIn,
  profileSetup,
  screens: {
    AuthOnboardingScreen: {
      content: {
        heading: 'শুধু সোশ্যাল নয়,\nএটা একটি মুভমেন্ট',
        subHeading: 'অ্যাকাউন্ট খুলুন, টার্নিভেল ঘুরে দেখুন',
        getStarted: 'শুরু করুন',
      },
    },
    LoginScreen: {
      content: {
        heading: 'আপনাকে স্বাগতম,\nচলুন শুরু করি',
        subHeading: 'লগইন করে টার্নিভেল ঘুরে দেখুন',
        inputFields: {
          mobileOrEmail: { title: 'মোবাইল নম্বর বা ইমেইল' },
          password: { title: 'পাসওয়ার্ড' },
        },
        actionButton: 'লগইন',
        registerTitle: 'টার্নিভেলে নতুন?',
        registerAction: 'অ্যাকাউন্ট খুলুন',
      },
    },
    ForgotPasswordScreen: {
      content: {
        heading: 'পাসওয়ার্ড ভুলে গেছেন?\nসহজেই নতুন করে দিন',
        subHeading: 'মোবাইল নম্বর বা ইমেইল দিন, আমরা একটি কোড পাঠাব',
        inputFields: {
          mobileOrEmail: {
            title: 'মোবাইল নম্বর বা ইমেইল',
            placeholder: 'মোবাইল নম্বর বা ইমেইল লিখুন',
          },
        },
        actionButton: 'ওটিপি পাঠান',
        goBack: 'ফিরে যান',
      },
    },
    SubmitOtpScreen: {
      content: {
        heading: 'কোড নিশ্চিত করুন',
        subHeading: 'যে কোডটি পাঠিয়েছি, তা লিখুন',
        actionButton: 'নিশ্চিত করুন',
        goBack: 'ফিরে যান',
        code: '৬ সংখ্যার কোড',
        sendAgain: 'কোডটি আবার পাঠান',
        sendAgainIn: 'নতুন কোড চাইতে পারবেন {{time}} পর',
        sentAgain: 'নতুন কোড পাঠানো হয়েছে',
      },
      alerts: {
        errorTitle: 'সমস্যা হয়েছে',
        genericError: 'কিছু একটা সমস্যা হয়েছে। আবার চেষ্টা করুন।',
        networkError: 'নেটওয়ার্কে সমস্যা। আবার চেষ্টা করুন।',
        invalidPhoneTitle: 'ফোন নম্বরটি ঠিক নয়',
        invalidPhoneMessage:
          'বাংলাদেশ বা সৌদি আরবের একটি মোবাইল নম্বর দিন (যেমন 01XXXXXXXXX বা 05XXXXXXXX)।',
        tryLater: 'একটু পরে আবার চেষ্টা করুন!',
        enterOtp: '৬ সংখ্যার ওটিপি লিখুন',
        verificationFailed: 'যাচাই করা যায়নি। আবার চেষ্টা করুন।',
        somethingWentWrong: 'কিছু একটা সমস্যা হয়েছে!',
      },
    },
    RegisterScreen: {
      content: {
        heading: 'আপনাকে স্বাগতম,\nচলুন শুরু করি',
        subHeading: 'অ্যাকাউন্ট খুলে টার্নিভেল ঘুরে দেখুন',
        inputFields: {
          password: { title: 'পাসওয়ার্ড' },
          confirmPassword: { title: 'পাসওয়ার্ড আবার লিখুন' },
        },
        actionButton: 'নিবন্ধন করুন',
        loginTitle: 'আগে থেকেই অ্যাকাউন্ট আছে?',
        loginAction: 'লগইন করুন',
      },
    },
    RegisterProfileSetupScreen: {
      content: {
        heading: 'প্রোফাইল সম্পূর্ণ করুন',
        subHeading: 'এই তথ্য যেকোনো সময় বদলাতে পারবেন',
        inputFields: {
          fullName: { title: 'পুরো নাম', placeholder: 'আপনার পুরো নাম লিখুন' },
          dateOfBirth: { title: 'জন্মতারিখ', placeholder: 'জন্মতারিখ' },
          bloodGroup: { title: 'রক্তের গ্রুপ', placeholder: 'রক্তের গ্রুপ বেছে নিন' },
          location: { title: 'এলাকা', placeholder: 'জায়গার নাম লিখুন, বা “আমার অবস্থান” ট্যাপ করুন' },
          gender: { title: 'লিঙ্গ বেছে নিন' },
        },
        actionButton: 'পরবর্তী',
      },
    },
    InterestOfRegisteredPerson: {
      content: {
        heading: 'পছন্দের বিষয় ফলো করুন',
        subHeading: 'পছন্দের কয়েকটি বিষয় বেছে নিন, আমরা আপনার মতো করে ফিড সাজিয়ে দেব',
        skip: 'এড়িয়ে যান',
        actionButton: 'আমার ফিড সাজান',
        loading: 'বিষয়গুলো লোড হচ্ছে...',
        none: 'এখন কোনো বিষয় পাওয়া যাচ্ছে না।',
      },
    },
  },
  deviceApprovalWaitScreen: {
    title: 'লগইন অনুমোদন করতে অন্য ডিভাইসটি দেখুন',
    approveMessage: 'এগিয়ে যেতে লগইন করা অন্য একটি ডিভাইস থেকে অনুমোদন দিন।',
    processingMessage: 'অনুমোদনের কাজ চলছে। এই স্ক্রিনটি খোলা রাখুন।',
    missingSession: 'অনুমোদন হয়েছে, কিন্তু লগইন করা যায়নি। আবার চেষ্টা করুন।',
    finishError: 'অনুমোদনের পর লগইন শেষ করা যায়নি।',
    alertApprovedTitle: 'অনুমোদন নিশ্চিত হয়েছে',
    otpUnavailableTitle: 'ওটিপি পাওয়া যাচ্ছে না',
    otpUnavailableMessage:
      'এই লগইনের সঙ্গে ইমেইল বা ফোন নম্বর থাকলে ওটিপি দিয়ে যাচাই করা যায়। গুগল দিয়ে লগইন করলেও ইমেইল থাকলেই চলবে।',
    refreshApproved: 'অনুমোদন পাওয়া গেছে। লগইন শেষ হচ্ছে।',
    refreshPending: 'অন্য ডিভাইস থেকে অনুমোদনের অপেক্ষা চলছে।',
    refreshError: 'অনুমোদনের অবস্থা জানা যায়নি।',
    denied:
      'অন্য ডিভাইস থেকে এই লগইন ফিরিয়ে দেওয়া হয়েছে। ফিরে গিয়ে আবার চেষ্টা করুন, নয়তো ওটিপি ব্যবহার করুন।',
    expired: 'সময়মতো কেউ এই লগইন অনুমোদন করেনি। ফিরে গিয়ে আবার চেষ্টা করুন, নয়তো ওটিপি ব্যবহার করুন।',
    requestedDevice: 'যে ডিভাইস থেকে অনুরোধ',
    newDevice: 'নতুন ডিভাইস',
    expires: 'মেয়াদ শেষ: {{value}}',
    status: 'অবস্থা',
    statuses: {
      PENDING: 'অপেক্ষায়',
      APPROVED: 'অনুমোদিত',
      DENIED: 'প্রত্যাখ্যান',
      EXPIRED: 'মেয়াদ শেষ',
    },
    finishLogin: 'লগইন শেষ করুন',
    refreshStatus: 'অনুমোদনের অবস্থা দেখুন',
    verifyOtp: 'ওটিপি দিয়ে যাচাই করুন',
    goBack: 'ফিরে যান',
  },
}
