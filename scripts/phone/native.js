// Mocks of the native modules that the app's packages use, by module name, for unit tests and the
// simulated phone. Functions that are not listed here return undefined, which is enough for most
// packages.

const PAGE = { width: 360, height: 760 }
const INSETS = { top: 24, right: 0, bottom: 24, left: 0 }

/** Native modules that a release build does not have. */
const ABSENT = new RegExp(
  [
    'PlatformLocalStorage|RNC_AsyncSQLite|Observe|AppMetrics|Updates|ExpoGo',
    'EXDev|DevSettings|DevMenu|RedBox|LogBox',
    'ResumableUploadModule|FeelsVideoSpeedProcessor|FeelsEffectComposer',
  ].join('|'),
)

const nothing = () => {}
const later = async () => null
/** The person closes the gallery or camera without a photo. */
const goBack = async () => ({ canceled: true, assets: null })
const subscribe = () => ({ remove: nothing })
const isUnasked = (name) => typeof name !== 'string' || name === 'then' || name === '$$typeof'

/**
 * A mock that accepts every call: `getConstants` returns `{}`, all others undefined, except the
 * members of `own`.
 */
const standIn = (own = {}) =>
  new Proxy(own, {
    get(part, name) {
      if (name in part) return part[name]
      if (isUnasked(name)) return undefined
      return name === 'getConstants' ? () => ({}) : nothing
    },
  })

/** Contents of the unencrypted storage. */
const texts = new Map()
const dialog = { open: async () => ({ action: 'dismissedAction' }) }

const modules = {
  ImageLoader: { getSize: async () => ({ width: 1200, height: 800 }) },
  RNCSafeAreaContext: {
    getConstants: () => ({
      initialWindowMetrics: { frame: { x: 0, y: 0, ...PAGE }, insets: INSETS },
    }),
  },
  RNCAsyncStorage: {
    multiGet: (keys, tell) =>
      tell(
        null,
        keys.map((key) => [key, texts.get(key) ?? null]),
      ),
    getAllKeys: (tell) => tell(null, [...texts.keys()]),
    multiSet(entries, tell) {
      for (const [key, text] of entries) texts.set(key, text)
      tell(null)
    },
    multiRemove(keys, tell) {
      for (const key of keys) texts.delete(key)
      tell(null)
    },
  },
  RNCNetInfo: {
    getCurrentState: async () => ({ type: 'wifi', isConnected: true, isInternetReachable: true }),
  },
  KeyboardController: { viewPositionInWindow: async () => ({ x: 0, y: 0, ...PAGE }) },
  NotifeeApiModule: {
    getConstants: () => ({ ANDROID_API_LEVEL: 34 }),
    getInitialNotification: later,
    createChannel: later,
    displayNotification: later,
    cancelAllNotificationsWithIds: later,
    cancelAllNotifications: later,
    getDisplayedNotifications: async () => [],
    stopForegroundService: later,
  },
  // As in a build without a Firebase configuration file.
  RNFBAppModule: { NATIVE_FIREBASE_APPS: [], FIREBASE_RAW_JSON: '{}' },
  VideoTrim: {
    onFinishTrimming: subscribe,
    onCancel: subscribe,
    onCancelTrimming: subscribe,
    onError: subscribe,
    onHide: subscribe,
  },
  RNCDatePicker: dialog,
  RNCMaterialDatePicker: dialog,
  RNCMaterialTimePicker: dialog,
  RNCTimePicker: dialog,
}

const found = new Map()

/** The mock of a React Native module; null if a release does not have the module. */
function moduleNamed(name) {
  if (ABSENT.test(name)) return null
  if (!found.has(name)) found.set(name, standIn(modules[name]))
  return found.get(name)
}

/**
 * Returns a function that finds the mock of an Expo module by name. `SharedObject`: the class of
 * that name in the app's JavaScript context.
 */
function expoModules({ SharedObject }) {
  class Player extends SharedObject {
    play() {}
    pause() {}
    async replaceAsync() {}
    async seekTo() {}
  }
  const named = {
    ExpoApplication: { androidId: '9774d56d682e549c', nativeApplicationVersion: '1.0.0' },
    ExpoAudio: { AudioPlayer: Player, AudioPlaylist: Player, setAudioModeAsync: async () => {} },
    // Missing on Android: there the package calls the synchronous `digest`.
    ExpoCrypto: { digestAsync: undefined },
    ExponentImagePicker: {
      launchImageLibraryAsync: goBack,
      launchCameraAsync: goBack,
      getPendingResultAsync: later,
    },
    ExpoDevice: {
      brand: 'Test',
      modelName: 'Phone',
      osName: 'Android',
      osVersion: '14',
      platformApiLevel: 34,
    },
    ExpoNavigationBar: { setStyle: async () => {}, setHidden: async () => {} },
    ExpoVideo: { VideoPlayer: Player, setVideoCacheSizeAsync: async () => {} },
  }
  const get = (part, name) => {
    if (name in part || isUnasked(name)) return part[name]
    part[name] = /^[A-Z]/.test(name) ? class extends SharedObject {} : nothing
    return part[name]
  }
  const all = new Map()
  return (name) => {
    if (ABSENT.test(name)) return undefined
    if (!all.has(name)) all.set(name, new Proxy(named[name] ?? {}, { get }))
    return all.get(name)
  }
}

/** Mocks of Nitro objects: packages create these without React Native's module registry. */
const objects = {
  CameraFactory: {
    createDeviceFactory: async () => standIn({ cameraDevices: [], getDefaultCamera: nothing }),
  },
  Compressor: { compress: async () => 'file:///cache/smaller.mp4' },
}
const objectNamed = (name) => standIn(objects[name])

module.exports = {
  PAGE,
  expoModules,
  moduleNamed,
  namedModules: Object.keys(modules),
  nothing,
  objectNamed,
  standIn,
}
