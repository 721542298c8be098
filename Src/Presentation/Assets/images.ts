import type { PackagedPicture } from '@/Platform/photos/Picture.types'
import { packagedPictureUrl } from '@/Platform/photos/pictures'

// The files have three pixels per point, so set a size wherever a picture is shown.

export const AuthBg: PackagedPicture = require('./Backgrounds/AuthBg.png')
export const OnBoardingLinearBg: PackagedPicture = require('./Backgrounds/OnBoardingLinearBg.png')

export const GIF_LIKE_REACT: PackagedPicture = require('./Gif/reaction/like_react.gif')
export const GIF_LOVE_REACT: PackagedPicture = require('./Gif/reaction/love_react.gif')
export const GIF_CARE_REACT: PackagedPicture = require('./Gif/reaction/care_react.gif')
export const GIF_LAUGHING_REACT: PackagedPicture = require('./Gif/reaction/laughing_react.gif')
export const GIF_WOW_REACT: PackagedPicture = require('./Gif/reaction/wow_react.gif')
export const GIF_CRYING_REACT: PackagedPicture = require('./Gif/reaction/crying_react.gif')
export const GIF_ANGRY_REACT: PackagedPicture = require('./Gif/reaction/angry_react.gif')

export const IC_APP_ICON: PackagedPicture = require('./Icons/app-icon.png')
/** The app icon as a URI: shown at the top of a profile that has no picture. */
export const IC_APP_ICON_URI: string = packagedPictureUrl(IC_APP_ICON)

export const IC_TARNIVEL_LOGO: PackagedPicture = require('./Icons/tarnivel-logo.png')
export const IC_TEXT_LOGO: PackagedPicture = require('./Icons/text_logo.png')
export const IC_CAMERA: PackagedPicture = require('./Icons/camera.png')
export const IC_FLICK: PackagedPicture = require('./Icons/flick.png')
export const IC_IMAGE: PackagedPicture = require('./Icons/ic_image.png')
export const IC_SHARE: PackagedPicture = require('./Icons/backup-double/ic-share.png')
export const IC_COMMENT: PackagedPicture = require('./Icons/ic-comment.png')
export const IC_LOVE_OUTLINE: PackagedPicture = require('./Icons/love-outline-react.png')
export const IC_3_DOT: PackagedPicture = require('./Icons/3-dot.png')
export const IC_LIGHT_BULB: PackagedPicture = require('./Icons/lightbulb-solid.png')
export const IC_VERIFIED_BADGE: PackagedPicture = require('./Icons/verified_badge.png')

export const IC_FEELS_COMMENT: PackagedPicture = require('./Icons/feels/feels_comment.png')
export const IC_FEELS_LOVE: PackagedPicture = require('./Icons/feels/feels_love.png')
export const IC_FEELS_LOVE_FILL: PackagedPicture = require('./Icons/feels/feels_love_fill.png')
export const IC_FEELS_SHARE: PackagedPicture = require('./Icons/feels/feels_share.png')

export const IC_HOME: PackagedPicture = require('./Icons/bottomTab/ic_home.png')
export const IC_FEELS: PackagedPicture = require('./Icons/bottomTab/ic_feels.png')
export const IC_ADD_Feels: PackagedPicture = require('./Icons/bottomTab/ic_add_feels.png')
export const IC_CONTEST: PackagedPicture = require('./Icons/bottomTab/ic_contest.png')
export const IC_PROFIlE: PackagedPicture = require('./Icons/bottomTab/ic_profile.png')
export const IC_GOOGLE: PackagedPicture = require('./Icons/bottomTab/google.png')

export const IC_POST_IMAGE: PackagedPicture = require('./Icons/createPost/ic_image.png')

export const IC_FLAG_EN: PackagedPicture = require('./Icons/flags/eng-english.png')
export const IC_FLAG_BN: PackagedPicture = require('./Icons/flags/bn-flag.png')

export const IC_SERACH: PackagedPicture = require('./Icons/header/ic_search.png')
export const IC_MESSAGE: PackagedPicture = require('./Icons/header/ic_message.png')
export const IC_NOTIFICATION: PackagedPicture = require('./Icons/header/ic_notification.png')
export const IC_FEELS_FOLLOW: PackagedPicture = require('./Icons/header/ic-feels-follow.png')
export const IC_FEELS_FOLLOWING: PackagedPicture = require('./Icons/header/ic_feels_followed.png')

export const IC_LIKE_REACT: PackagedPicture = require('./Icons/reaction/like.png')
export const IC_LOVE_REACT: PackagedPicture = require('./Icons/reaction/love.png')
export const IC_CARE_REACT: PackagedPicture = require('./Icons/reaction/care.png')
export const IC_HAHA_REACT: PackagedPicture = require('./Icons/reaction/haha.png')
export const IC_WOW_REACT: PackagedPicture = require('./Icons/reaction/wow.png')
export const IC_SAD_REACT: PackagedPicture = require('./Icons/reaction/sad.png')
export const IC_ANGRY_REACT: PackagedPicture = require('./Icons/reaction/angry.png')

export const AuthOnboarding1: PackagedPicture = require('./Images/Screens/AuthOnboardingStack/AuthOnboarding/AuthOnboarding1.png')
export const AuthOnboarding2: PackagedPicture = require('./Images/Screens/AuthOnboardingStack/AuthOnboarding/AuthOnboarding2.png')
export const AuthOnboarding3: PackagedPicture = require('./Images/Screens/AuthOnboardingStack/AuthOnboarding/AuthOnboarding3.png')
export const DEMO_PROFILE_BOY: PackagedPicture = require('./Images/Screens/AuthOnboardingStack/ProfileSetup/demo_profile_boy.png')
