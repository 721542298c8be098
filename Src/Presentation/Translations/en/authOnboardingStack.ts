import { profileSetup } from './profileSetup'
import { signIn } from './signIn'

export const TranslateEnglishAuthOnboarding = {
  signIn,
  profileSetup,
  screens: {
    AuthOnboardingScreen: {
      content: {
        heading: 'More than Social,\nA Global Movement.',
        subHeading: 'Sign up and explore Tarnivel',
        getStarted: 'Get Started',
      },
    },
    LoginScreen: {
      content: {
        heading: 'Login',
        subHeading: 'Let’s explore Tarnivel',
        inputFields: {
          mobileOrEmail: { title: 'Mobile number or email' },
          password: { title: 'Password' },
        },
        actionButton: 'Login',
        registerTitle: 'New to Tarnivel?',
        registerAction: 'Create an account',
      },
    },
    ForgotPasswordScreen: {
      content: {
        heading: 'Forgot your password? Reset it here.',
        subHeading: 'Enter your email or phone number and we’ll send you a code.',
        inputFields: {
          mobileOrEmail: {
            title: 'Email or phone number',
            placeholder: 'Email or phone number',
          },
        },
        actionButton: 'Send OTP',
        goBack: 'Go Back',
      },
    },
    SubmitOtpScreen: {
      content: {
        heading: 'Confirm Code',
        subHeading: 'Enter the code we sent to',
        actionButton: 'Confirm',
        goBack: 'Go Back',
        code: '6-digit code',
        sendAgain: 'Send the code again',
        sendAgainIn: 'You can ask for a new code in {{time}}',
        sentAgain: 'A new code is on its way',
      },
      alerts: {
        errorTitle: 'Error',
        genericError: 'Something went wrong. Please try again.',
        networkError: 'Network error. Please try again.',
        invalidPhoneTitle: 'Invalid phone number',
        invalidPhoneMessage:
          'Please enter a mobile number from Bangladesh or Saudi Arabia (e.g. 01XXXXXXXXX or 05XXXXXXXX).',
        tryLater: 'Try again later!',
        enterOtp: 'Enter 6 digit OTP',
        verificationFailed: 'Verification failed. Please try again.',
        somethingWentWrong: 'Something went wrong!',
      },
    },
    RegisterScreen: {
      content: {
        heading: 'Register',
        subHeading: 'Sign up and explore Tarnivel',
        inputFields: {
          password: { title: 'Password' },
          confirmPassword: { title: 'Confirm password' },
        },
        actionButton: 'Register',
        loginTitle: 'Already have an account?',
        loginAction: 'Login',
      },
    },
    RegisterProfileSetupScreen: {
      content: {
        heading: 'Complete your profile',
        subHeading: 'You can change this information any time',
        inputFields: {
          fullName: { title: 'Full Name', placeholder: 'Enter your full name' },
          dateOfBirth: { title: 'Date of Birth', placeholder: 'Date of Birth' },
          bloodGroup: { title: 'Blood Group', placeholder: 'Select your blood group' },
          location: { title: 'Location', placeholder: 'Search or use Locate Me' },
          gender: { title: 'Select Your Gender' },
        },
        actionButton: 'Next',
      },
    },
    InterestOfRegisteredPerson: {
      content: {
        heading: 'Follow Your Interests',
        subHeading:
          'Choose a few of your favorite topics, then We will build your personalized feed',
        skip: 'Skip',
        actionButton: 'Build my feed',
        loading: 'Loading interests...',
        none: 'No interests available at the moment.',
      },
    },
  },
  deviceApprovalWaitScreen: {
    title: 'Check another device to approve this login',
    approveMessage: 'Approve this login from another signed-in device to continue.',
    processingMessage: 'Approval is still processing. Keep this screen open.',
    missingSession: 'Approval completed but the server did not return a login session.',
    finishError: 'Unable to finish login after approval.',
    alertApprovedTitle: 'Approval confirmed',
    otpUnavailableTitle: 'OTP unavailable',
    otpUnavailableMessage:
      'OTP verification is available when this login has an email or phone attached, including Google sign-in with email.',
    refreshApproved: 'Approval received. Finishing login now.',
    refreshPending: 'Waiting for approval from another device.',
    refreshError: 'Failed to check approval status.',
    denied: 'Your other device declined this login. Go back to ask again, or use a code.',
    expired: 'Nobody approved this login in time. Go back to ask again, or use a code.',
    requestedDevice: 'Requested device',
    newDevice: 'New device',
    expires: 'Expires: {{value}}',
    status: 'Status',
    statuses: { PENDING: 'PENDING', APPROVED: 'APPROVED', DENIED: 'DENIED', EXPIRED: 'EXPIRED' },
    finishLogin: 'Finish login',
    refreshStatus: 'Refresh approval status',
    verifyOtp: 'Verify OTP',
    goBack: 'Go back',
  },
} as const
