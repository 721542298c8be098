import { type RouteProp, useNavigation, useRoute } from '@react-navigation/native'
import type { NativeStackNavigationProp } from '@react-navigation/native-stack'
import { useRef } from 'react'
import type { FeelsEffectConfig, LoginApprovalChallenge, SignInRequest } from '@/Core/types'

/**
 * Parameters that make a navigator open one of its screens. `initial: false` puts the navigator's
 * first screen below the opened one, for "back", unless the navigator was open already.
 */
export type NestedScreen<Names extends RouteName> = {
  [Name in Names]: {
    screen: Name
    params?: RouteParams[Name]
    initial?: boolean
    /** Goes back to the screen if it is already in the stack. */
    pop?: boolean
  }
}[Names]

type Id = string | number

/** The contest that a new post or short video enters; no fields if it enters none. */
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
  /** The sound's file on this phone; its URL if the file has been deleted. */
  currentAudio?: string
  /** The sound's URL on the web. */
  audioUrl?: string
  musicId?: Id
  musicTitle?: string
  musicArtist?: string
  videoSpeed: number
  effectConfig: FeelsEffectConfig
}

/** The post's figures, passed by its card: the analytics screen loads nothing itself. */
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
 * A checkout page for a badge or a wallet recharge. When the page goes to the return URL, the
 * screen reads the payment's result and closes.
 */
interface WebViewParams extends WithActor {
  url: string
  title?: string
  /** The beginning of the return URL. */
  matchUrlPrefix?: string
  /** The dollars to add to the person's wallet; `undefined` for a badge. */
  recharge?: number
}

/** The actor of a screen and all screens opened from it: the person themselves, or a page's id. */
export interface WithActor {
  actsAs?: 'oneself' | number
}

/** How a notification opens its post. */
export interface PostOpenOptions {
  /**
   * Opens the comments over the post. "answers": unfolds the replies to comments that the actor
   * wrote or replied to.
   */
  opensComments?: 'all' | 'answers'
  /** The push message names no actor: the screen derives it from the post once that has loaded. */
  isSideOfPost?: boolean
}

/** The post that asks for blood, or offers food or things. */
interface RequestParams extends WithActor {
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
  CreatePostStack: NestedScreen<keyof ComposerScreens> | undefined
  /**
   * `storyRow`: a key in `storyRouteCache`; the screen begins with the author at
   * `initialGroupIndex`. `storyId`: a single story from a notification, which the screen loads.
   */
  StoryViewScreen:
    | { storyRow: string; initialGroupIndex: number }
    | (WithActor & { storyId: Id })
    | undefined
}

type ComposerScreens = {
  CreatePostScreen:
    | (ContestEntryParams &
        WithActor & {
          /** The post to edit, as its key in `postRouteCache`; `undefined` to write a new one. */
          editing?: string
          launchCameraOnOpen?: boolean
        })
    | undefined
  CreatePostDetailsScreen: ContestEntryParams | undefined
  /** `take`: a new value restarts the screen, to retake the photos. */
  FlickRecordScreen: (ContestEntryParams & { forStory?: boolean; take?: number }) | undefined
  UploadFlickScreen: ContestEntryParams & { backPhoto: string; frontPhoto: string }
}

type StoryMakingScreens = {
  CreateStoryScreen: undefined
  UploadFlickForStoryScreen: { backPhoto: string; frontPhoto: string }
}

type RecorderScreens = {
  /** `preselectedMusic`: a key in `soundRouteCache`. */
  AddPostScreen: (ContestEntryParams & { preselectedMusic?: string }) | undefined
  PreparingFeelsScreen: FeelsClipParams
  PreviewFeelsScreen: FeelsClipParams
  CaptionFeelsScreen: FeelsClipParams
}

type ContestScreens = {
  ContestListScreen: undefined
  CreateContestScreen: undefined
  /** `known`: the contest as the caller has it, shown until it is loaded. */
  ContestDetailsScreen: { contestId: string; known?: object }
}

type PromotionScreens = {
  /** Without `postId` the person picks a post. The audience editor returns `audienceEditResult`. */
  PromotePostScreen:
    | {
        postId?: Id
        audienceEditResult?: {
          /** Differs for each save: the form applies a result only if its key is new. */
          key: string
          mode: 'advantage' | 'manual' | 'saved'
          savedAudienceId?: string
          targeting: unknown
        }
      }
    | undefined
  AdManagerScreen: WithActor | undefined
  /**
   * `campaignId`: either of its two ids. `postId`: opens the post's newest campaign, if possible a
   * paid one.
   */
  AdCampaignDetailsScreen: WithActor & { campaignId?: Id; postId?: Id }
  AudienceEditorScreen:
    | {
        mode?: 'create' | 'advantage' | 'manual' | 'saved'
        savedAudienceId?: string
        initialTargeting?: unknown
      }
    | undefined
}

type MessageScreens = {
  MessageScreen: WithActor | undefined
  MessageRequestsScreen: { initialTab?: string } | undefined
  MessageThreadScreen: { conversationId: string }
}

/** The last tab's screens, except two that `RootStack` has too: the wallet and the checkout. */
type DashboardScreens = {
  ProfileScreen: undefined
  SettingsScreen: { openChangePassword?: boolean } | undefined
  DeviceSecurityScreen:
    | { focusRequestToken?: string; autoOpenLatestRequestActions?: boolean }
    | undefined
  AccountScreen: undefined
  EditProfileScreen: undefined
  VerifyAccountScreen:
    | (WithActor & {
        paymentResult?: string
        paymentMessage?: string
        paymentRef?: string
        /** When the person came back from the payment page. */
        paymentCompletedAt?: number
      })
    | undefined
  /** `showsFilter`: scrolls to the feed filter. */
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
 * All routes with their parameters. Parameters may hold a password: never store the whole
 * navigation state or turn it into a URL.
 */
export type RouteParams = FeedScreens &
  ComposerScreens &
  StoryMakingScreens &
  RecorderScreens &
  ContestScreens &
  PromotionScreens &
  MessageScreens &
  DashboardScreens & {
    // On top of everything, for users and guests
    /** `known`: what the caller already shows of the profile, rendered until it is loaded. */
    PublicProfileScreen: WithActor & {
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
     * `postId`: the post's numeric id, which comments use. `source` "feels": opened over the short
     * videos, which keep playing. `showsAnswers`: unfolds the replies to comments that the
     * actor wrote or replied to.
     */
    CommentsScreen: WithActor & { postId: string; source?: 'feels'; showsAnswers?: boolean }
    /** `post`: a key in `postRouteCache`. */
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
    /** `isKnown`: the caller has put the post into `postRouteCache`, so it renders at once. */
    PostDetailsScreen: WithActor & PostOpenOptions & { postId?: Id; isKnown?: boolean }
    BloodRequestDetailsScreen: RequestParams
    BloodRequestRespondScreen: RequestParams
    ProductRequestDetailsScreen: RequestParams
    ProductRequestRespondScreen: RequestParams
    RequestDonorListScreen: RequestParams
    /** `donation`: the id of the answer to the request or offer. */
    RequestDonorDetailsScreen: RequestParams & { donation: Id }

    // Signed in
    MainApp:
      | NestedScreen<
          'FeedStack' | 'FeelsStack' | 'CreateFeelsStack' | 'ContestStack' | 'DashboardStack'
        >
      | undefined
    MessageStack: NestedScreen<keyof MessageScreens> | undefined
    PostAnalyticsScreen: PostInsightParams
    PromoteStack: NestedScreen<keyof PromotionScreens> | undefined
    /** The last tab's screens, opened on top of the current screen so that "back" returns to it. */
    DashboardOverTabs: NestedScreen<DashboardRoute> | undefined
    CreatorDashboardScreen: undefined
    ContentEarningsScreen: undefined
    WalletScreen: WithActor | undefined
    WebViewScreen: WebViewParams
    CreateStoryStack: NestedScreen<keyof StoryMakingScreens | 'FlickRecordScreen'> | undefined

    // Signed out, or the profile still to be completed
    AuthStacks: NestedScreen<'VerifyOtpScreen' | 'ForgotPasswordOtpVerifyScreen'> | undefined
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
    FeedStack: NestedScreen<keyof FeedScreens> | undefined
    FeelsStack:
      | {
          initialPostId?: string
          /**
           * New for each opening, so that the same video can be opened again. If the caller has the
           * video's data, it is in `videoRouteCache` under this key.
           */
          initialFeelKey?: string
          /** The actor for this one video, if it differs from that of the other videos. */
          initialSide?: WithActor['actsAs']
          refreshTrigger?: number
        }
      | undefined
    CreateFeelsStack: NestedScreen<keyof RecorderScreens> | undefined
    ContestStack: NestedScreen<keyof ContestScreens> | undefined
    DashboardStack: NestedScreen<DashboardRoute> | undefined

    // Development only
    GalleryScreen: undefined
  }

export type RouteName = keyof RouteParams

export type AppNavigation = NativeStackNavigationProp<RouteParams>

/** `navigate` uses the nearest navigator that has the route, from this screen outwards. */
export const useAppNavigation = (): AppNavigation => useNavigation<AppNavigation>()

/**
 * Returns a function that runs `action` when this screen is in front: now, or as soon as the
 * screens above it are closed. If this screen is closed first, `action` never runs.
 */
export function useWhenFocused(): (action: () => void) => void {
  const navigation = useAppNavigation()
  const unsubscribe = useRef<() => void>(undefined)
  return (action) => {
    // A new call replaces one that still waits.
    unsubscribe.current?.()
    if (navigation.isFocused()) return action()
    unsubscribe.current = navigation.addListener('focus', () => {
      unsubscribe.current?.()
      action()
    })
  }
}

/** Returns a function that closes this screen, once it is in front. It never closes another one. */
export function useClose(): () => void {
  const navigation = useAppNavigation()
  const whenFocused = useWhenFocused()
  return () => whenFocused(() => navigation.goBack())
}

export const useRouteParams = <Name extends RouteName>(): RouteParams[Name] =>
  useRoute<RouteProp<RouteParams, Name>>().params as RouteParams[Name]
