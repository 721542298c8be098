import { type RouteProp, useNavigation, useRoute } from '@react-navigation/native'
import type { NativeStackNavigationProp } from '@react-navigation/native-stack'
import { useRef } from 'react'
import type { FeelsEffectConfig, LoginApprovalChallenge, SignInRequest } from '@/Core/types'

/**
 * How a route of a nested navigator is named: by the route of its navigator and this record.
 * `initial` false: the navigator's own first screen lies below, also when this is its first visit.
 */
export type Nested<Names extends RouteName> = {
  [Name in Names]: {
    screen: Name
    params?: RouteParams[Name]
    initial?: boolean
    /** Goes back to a screen that lies lower in the stack. */
    pop?: boolean
  }
}[Names]

type Id = string | number

/** What a composer gets to know of the contest that the new post enters. */
export interface ContestEntryParams {
  contestId?: string
  contestTitle?: string
  contestCoverImage?: string
  contestAllowedTypes?: string
}

/** A short video on its way from the recorder or the gallery to being posted. */
export interface FeelsClipParams extends ContestEntryParams {
  path: string
  importSource: 'camera' | 'gallery'
  mimeType?: string
  fileName?: string
  fileSize?: number
  width?: number
  height?: number
  durationSec?: number
  /** The sound's file on this phone. */
  currentAudio?: string
  /** Its address on the web. */
  audioUrl?: string
  musicId?: Id
  musicTitle?: string
  musicArtist?: string
  videoSpeed: number
  effectConfig: FeelsEffectConfig
}

/** The insight figures that the caller of the analytics screen already holds. */
interface PostInsightParams {
  postId: string
  reach?: number
  isReachEstimated?: boolean
  totalReactions?: number
  parsedComments?: number
  parsedShares?: number
  totalWatchTimeSeconds?: number
  avgWatchSeconds?: number
  totalEngagement?: number
  engagementRate?: number
  reactionBreakdown?: { type: string; count: number }[]
  isNewerWatchTimePost?: boolean
  canPromote?: boolean
}

/**
 * A page of the service on which somebody pays: a badge, or a recharge. It closes at the address that its
 * payment leads to, and says there what has become of it.
 */
interface WebViewParams extends OnSide {
  url: string
  title?: string
  /** How that address begins. */
  matchUrlPrefix?: string
  /** How many dollars the person's wallet gets; none when it is a badge. */
  recharge?: number
}

/**
 * Whom a screen acts as, and with it all that opens from there, where that is not whom the person acts
 * as elsewhere: themselves, or the page of this number.
 */
export interface OnSide {
  actsAs?: 'oneself' | number
}

/** How a notice opens its post. */
export interface PostOpening {
  /** They come up over it. "answers": those to what the person has written are unfolded. */
  opensComments?: 'all' | 'answers'
  /** Nothing says whom the screen acts as, so the post decides it once it is there. */
  isSideOfPost?: boolean
}

/** The post that asks for blood, or offers food or things. */
interface RequestParams extends OnSide {
  postId: string
}

export interface ProfileSetupParams {
  email?: string
  phone?: string
  password?: string
  fullName?: string
}

/** The screens of each navigator. */
type FeedScreens = {
  FeedScreen: { refreshTrigger?: number } | undefined
  FeedSearchScreen: undefined
  NotificationScreen: undefined
  MyCartScreen: undefined
  CreatePostStack: Nested<keyof ComposerScreens> | undefined
  /**
   * `storyRow`: the name of a row in `knownStoryRows`, to be watched from one of its authors on.
   * `storyId`: the one story that a notice speaks of; the screen finds it, and says so when it is gone.
   */
  StoryViewScreen:
    | { storyRow: string; initialGroupIndex: number }
    | (OnSide & { storyId: Id })
    | undefined
}

type ComposerScreens = {
  CreatePostScreen:
    | (ContestEntryParams &
        OnSide & {
          /** The post to change, by its name in `knownPosts`; a new one without it. */
          editing?: string
          launchCameraOnOpen?: boolean
        })
    | undefined
  CreatePostDetailsScreen: ContestEntryParams | undefined
  /** `take`: another value begins anew. */
  FlickRecordScreen: (ContestEntryParams & { forStory?: boolean; take?: number }) | undefined
  UploadFlickScreen: ContestEntryParams & { backPhoto: string; frontPhoto: string }
}

type StoryMakingScreens = {
  CreateStoryScreen: undefined
  UploadFlickForStoryScreen: { backPhoto: string; frontPhoto: string }
}

type RecorderScreens = {
  /** `preselectedMusic`: a name in `knownSounds`. */
  AddPostScreen: (ContestEntryParams & { preselectedMusic?: string }) | undefined
  PreparingFeelsScreen: FeelsClipParams
  PreviewFeelsScreen: FeelsClipParams
  CaptionFeelsScreen: FeelsClipParams
}

type ContestScreens = {
  ContestListScreen: undefined
  CreateContestScreen: undefined
  /** `known`: what the caller shows of it already, in whatever form. */
  ContestDetailsScreen: { contestId: string; known?: object }
}

type PromotionScreens = {
  /** Without a post the person picks one. `audienceEditResult` comes back from the audience's editor. */
  PromotePostScreen:
    | {
        postId?: Id
        audienceEditResult?: {
          /** Another one for each time that it was saved. */
          key: string
          mode: 'advantage' | 'manual' | 'saved'
          savedAudienceId?: string
          targeting: unknown
        }
      }
    | undefined
  AdManagerScreen: OnSide | undefined
  /** By either id of the campaign, or the newest one of a post. */
  AdCampaignDetailsScreen: OnSide & { campaignId?: Id; postId?: Id }
  AudienceEditorScreen:
    | {
        mode?: 'create' | 'advantage' | 'manual' | 'saved'
        savedAudienceId?: string
        initialTargeting?: unknown
      }
    | undefined
}

type MessageScreens = {
  MessageScreen: OnSide | undefined
  MessageRequestsScreen: { initialTab?: string } | undefined
  MessageThreadScreen: { conversationId: string }
}

/** Beside them, the screens of the last tab are the wallet and web pages, which also lie over the tabs. */
type DashboardScreens = {
  ProfileScreen: undefined
  SettingsScreen: { openChangePassword?: boolean } | undefined
  DeviceSecurityScreen:
    | { focusRequestToken?: string; autoOpenLatestRequestActions?: boolean }
    | undefined
  AccountScreen: undefined
  EditProfileScreen: undefined
  VerifyAccountScreen:
    | (OnSide & {
        paymentResult?: string
        paymentMessage?: string
        paymentRef?: string
        /** When the person came back from the payment page. */
        paymentCompletedAt?: number
      })
    | undefined
  /** `showsFilter`: it opens at what the feed leaves out. */
  PrivacyScreen: { showsFilter?: boolean } | undefined
  SavedPostsScreen: undefined
  SafetyScreen: undefined
  TermsScreen: undefined
  DownloadDataScreen: undefined
  IDVerificationScreen: undefined
  CreatePageScreen: undefined
  PageSettingsScreen: { pageId: Id }
  SupportScreen: { openCreate?: boolean; autoTag?: string; autoDescription?: string } | undefined
}

export type DashboardRoute = keyof DashboardScreens | 'WalletScreen' | 'WebViewScreen'

/**
 * Every screen by the name under which it is reached, with the parameters it reads. Parameters live
 * in memory only: they may hold a password, so no address or stored state is ever made of them.
 */
export type RouteParams = FeedScreens &
  ComposerScreens &
  StoryMakingScreens &
  RecorderScreens &
  ContestScreens &
  PromotionScreens &
  MessageScreens &
  DashboardScreens & {
    // Over everything, signed in or not
    /** `known`: what the caller shows of them already, so that the screen does not begin empty. */
    PublicProfileScreen: OnSide & {
      userId?: Id
      pageId?: Id
      known?: { name?: string; image?: string | null; isVerified?: boolean }
    }
    ReactionListScreen: {
      postId: string
      reaction_counts?: readonly { type: string; count: number }[]
      initialReactionType?: string
    }
    /**
     * `postId`: the number of the post, by which its comments are known. `source` "feels": the pager of
     * short videos goes on playing below. `showsAnswers`: those to what the person has written.
     */
    CommentsScreen: OnSide & { postId: string; source?: 'feels'; showsAnswers?: boolean }
    /** By its name in `knownPosts`. */
    SharePostScreen: { post: string }
    MusicDetailsScreen: {
      musicId?: Id
      musicKey?: string
      title?: string
      artist?: string
      cover?: string
      audioUrl?: string
      owner?: { userId?: Id; name?: string; image?: string; is_verified?: boolean }
      status?: string
    }
    ConnectionsListScreen: { initialTab?: string; userId?: Id; userName?: string } | undefined
    /** `isKnown`: the caller shows it already, and has left it in `knownPosts`. */
    PostDetailsScreen: OnSide & PostOpening & { postId?: Id; isKnown?: boolean }
    BloodRequestDetailsScreen: RequestParams
    BloodRequestRespondScreen: RequestParams
    ProductRequestDetailsScreen: RequestParams
    ProductRequestRespondScreen: RequestParams
    RequestDonorListScreen: RequestParams
    /** `donation`: the answer that it is about. */
    RequestDonorDetailsScreen: RequestParams & { donation: Id }

    // Signed in
    MainApp:
      | Nested<'FeedStack' | 'FeelsStack' | 'CreateFeelsStack' | 'ContestStack' | 'DashboardStack'>
      | undefined
    MessageStack: Nested<keyof MessageScreens> | undefined
    PostAnalyticsScreen: PostInsightParams
    PromoteStack: Nested<keyof PromotionScreens> | undefined
    /** The screens of the last tab over whatever led to one of them, for the way back there. */
    DashboardOverTabs: Nested<DashboardRoute> | undefined
    CreatorDashboardScreen: undefined
    ContentEarningsScreen: undefined
    WalletScreen: OnSide | undefined
    WebViewScreen: WebViewParams
    CreateStoryStack: Nested<keyof StoryMakingScreens | 'FlickRecordScreen'> | undefined

    // Signed out, or the profile still to be completed
    AuthStacks: Nested<'VerifyOtpScreen' | 'ForgotPasswordOtpVerifyScreen'> | undefined
    AuthOnboardingScreen: undefined
    LoginScreen: { identifier?: string; message?: string } | undefined
    DeviceApprovalWaitScreen: {
      pendingApproval: LoginApprovalChallenge
      retryRequest: SignInRequest
      profileSetupParams?: ProfileSetupParams
    }
    ForgotPasswordScreen: undefined
    RegisterScreen: undefined
    ForgotPasswordOtpVerifyScreen: { identifier: string; isEmail: boolean }
    VerifyOtpScreen: {
      email?: string
      phone?: string
      password?: string
      useSignupV2?: boolean
      authFlow?: string
    }
    FollowInterestScreen: undefined
    ProfileSetupScreen: ProfileSetupParams | undefined

    // The five tabs
    FeedStack: Nested<keyof FeedScreens> | undefined
    FeelsStack:
      | {
          initialPostId?: string
          /** Another one for each opening. What is known of the video stands in `knownVideos`. */
          initialFeelKey?: string
          /** Whom the person acts as with this one video, if not as with the others. */
          initialSide?: OnSide['actsAs']
          refreshTrigger?: number
        }
      | undefined
    CreateFeelsStack: Nested<keyof RecorderScreens> | undefined
    ContestStack: Nested<keyof ContestScreens> | undefined
    DashboardStack: Nested<DashboardRoute> | undefined

    // Development only
    GalleryScreen: undefined
  }

export type RouteName = keyof RouteParams

export type AppNavigation = NativeStackNavigationProp<RouteParams>

/** A name goes to the nearest navigator, from this screen outward, that knows it. */
export const useAppNavigation = (): AppNavigation => useNavigation<AppNavigation>()

/**
 * Leads on from this screen once it is done: now, or as soon as what lies above it has gone. When it
 * has gone itself, nowhere.
 */
export function useWayOut(): (go: () => void) => void {
  const navigation = useAppNavigation()
  const forget = useRef<() => void>(undefined)
  return (go) => {
    // Told again, it still goes one way only.
    forget.current?.()
    if (navigation.isFocused()) return go()
    forget.current = navigation.addListener('focus', () => {
      forget.current?.()
      go()
    })
  }
}

/** Closes this screen, by `useWayOut`. When it has gone already, nothing else closes in its place. */
export function useClose(): () => void {
  const navigation = useAppNavigation()
  const leave = useWayOut()
  return () => leave(() => navigation.goBack())
}

export const useRouteParams = <Name extends RouteName>(): RouteParams[Name] =>
  useRoute<RouteProp<RouteParams, Name>>().params as RouteParams[Name]
