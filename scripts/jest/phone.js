// What the Android files find on a phone: no browser, and stand-ins for the system's own parts.
require('./settings')
require('react-native-gesture-handler/jestSetup')

globalThis.XMLHttpRequest = jest.requireActual(
  'react-native/Libraries/Network/XMLHttpRequest',
).default
globalThis.FormData = jest.requireActual('react-native/Libraries/Network/FormData').default
for (const name of ['crypto', 'BroadcastChannel', 'MessageChannel', 'Event', 'EventTarget']) {
  delete globalThis[name]
}
// The phone's engine has the rest of Intl only.
for (const name of Object.getOwnPropertyNames(Intl)) {
  if (!['Collator', 'DateTimeFormat', 'NumberFormat'].includes(name)) delete Intl[name]
}

// What the app still waits for at the end of a test must not hold up the process.
const { setTimeout } = globalThis
globalThis.setTimeout = (...given) => setTimeout(...given).unref()

jest.mock('@react-native-async-storage/async-storage', () =>
  require('@react-native-async-storage/async-storage/jest/async-storage-mock'),
)
jest.mock('@react-native-community/netinfo', () =>
  require('@react-native-community/netinfo/jest/netinfo-mock'),
)
jest.mock('react-native-notify-kit', () => require('react-native-notify-kit/jest-mock'))
jest.mock('react-native-worklets', () => jest.requireActual('react-native-worklets/src/mock'))
const mockNativeObjects = {
  CameraFactory: {
    createDeviceFactory: async () => ({
      cameraDevices: [],
      getDefaultCamera() {},
      addOnCameraDevicesChangedListener() {},
    }),
  },
}
jest.mock('react-native-nitro-modules', () => ({
  NitroModules: {
    createHybridObject: (name) =>
      mockNativeObjects[name] ?? new Proxy({}, { get: () => async () => undefined }),
  },
  getHostComponent: () => 'View',
  callback: (given) => given,
}))
jest.mock('react-native-nitro-image', () => ({ Images: {} }))
jest.mock('react-native-notify-kit', () => require('react-native-notify-kit/jest-mock'))
jest.mock('react-native-keyboard-controller', () => ({
  ...require('react-native-keyboard-controller/jest'),
  KeyboardContext: require('react').createContext(),
  KeyboardProvider: ({ children }) => children,
}))
jest.mock('expo/src/environment/ExpoGo', () => ({ isRunningInExpoGo: () => false }))

const page = { width: 360, height: 760 }
const { measure } = require('@react-native/jest-preset/jest/MockNativeMethods').default
measure.mockImplementation((tell) => tell(0, 0, page.width, page.height, 0, 0))

jest.requireMock('react-native/Libraries/ReactNative/RendererProxy').findNodeHandle = () => 1
require('./lists')

const { NativeModules } = require('react-native')
Object.defineProperties(NativeModules, {
  ImageLoader: { value: { getSize: async () => ({ width: 1200, height: 800 }) } },
  RNCSafeAreaContext: {
    value: {
      getConstants: () => ({
        initialWindowMetrics: {
          frame: { x: 0, y: 0, ...page },
          insets: { top: 24, right: 0, bottom: 24, left: 0 },
        },
      }),
    },
  },
})
const initialWindowMetrics = {
  frame: { x: 0, y: 0, ...page },
  insets: { top: 24, right: 0, bottom: 24, left: 0 },
}
Object.defineProperty(NativeModules, 'RNCSafeAreaContext', {
  value: { getConstants: () => ({ initialWindowMetrics }) },
})
const nothing = () => {}
const subscribe = () => ({ remove: nothing })
Object.assign(NativeModules, {
  // As in a build without the messaging service's configuration.
  RNFBAppModule: {
    NATIVE_FIREBASE_APPS: [],
    FIREBASE_RAW_JSON: '{}',
    addListener: nothing,
    removeListeners: nothing,
    eventsNotifyReady: nothing,
    eventsAddListener: nothing,
    eventsRemoveListener: nothing,
  },
  VideoTrim: {
    onFinishTrimming: subscribe,
    onCancel: subscribe,
    onCancelTrimming: subscribe,
    onError: subscribe,
    onHide: subscribe,
    showEditor: nothing,
  },
  ...Object.fromEntries(
    ['RNCDatePicker', 'RNCMaterialDatePicker', 'RNCMaterialTimePicker', 'RNCTimePicker'].map(
      (name) => [name, { open: async () => ({ action: 'dismissedAction' }), dismiss: nothing }],
    ),
  ),
  RNCWebViewModule: { shouldStartLoadWithLockIdentifier() {} },
  RNGoogleSignin: { getConstants: () => ({}) },
})

const { SharedObject } = globalThis.expo

class Player extends SharedObject {
  play() {}
  pause() {}
  async replaceAsync() {}
  async seekTo() {}
}

Object.assign(globalThis.expo.modules, {
  ExpoNavigationBar: { setStyle: async () => {}, setHidden: async () => {} },
  ExpoApplication: { androidId: '9774d56d682e549c' },
  ExpoMediaLibraryNext: {
    Query: class extends SharedObject {},
    Asset: class extends SharedObject {},
    Album: class extends SharedObject {},
  },
  ExpoVideo: { VideoPlayer: Player, setVideoCacheSizeAsync: async () => {} },
  ExpoAudio: {
    AudioPlayer: Player,
    AudioPlaylist: Player,
    AudioRecorder: class extends SharedObject {},
    setAudioModeAsync: async () => {},
  },
})
