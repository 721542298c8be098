// Mocks of the native modules that the app's packages use, by module name, for unit tests and the
// simulated phone. Functions that are not listed here return undefined, which is enough for most
// packages.

const PAGE = { width: 360, height: 760 }
const INSETS = { top: 24, right: 0, bottom: 24, left: 0 }

/** Native modules that a release build does not have. */
const ABSENT_MODULES = new RegExp(
  [
    'PlatformLocalStorage|RNC_AsyncSQLite|Observe|AppMetrics|Updates|ExpoGo',
    'EXDev|DevSettings|DevMenu|RedBox|LogBox',
    'ResumableUploadModule|FeelsVideoSpeedProcessor|FeelsEffectComposer',
  ].join('|'),
)

const noop = () => {}
const resolveNull = async () => null
/** The person closes the gallery or camera without a photo. */
const cancelPicker = async () => ({ canceled: true, assets: null })
const subscribe = () => ({ remove: noop })
const isInternalName = (name) => typeof name !== 'string' || name === 'then' || name === '$$typeof'

/**
 * A mock that accepts every call: `getConstants` returns `{}`, all others undefined, except the
 * members of `members`.
 */
const createMock = (members = {}) =>
  new Proxy(members, {
    get(target, name) {
      if (name in target) return target[name]
      if (isInternalName(name)) return undefined
      return name === 'getConstants' ? () => ({}) : noop
    },
  })

/** Contents of the unencrypted storage. */
const storage = new Map()
const dialog = { open: async () => ({ action: 'dismissedAction' }) }

const modules = {
  ImageLoader: { getSize: async () => ({ width: 1200, height: 800 }) },
  RNCSafeAreaContext: {
    getConstants: () => ({
      initialWindowMetrics: { frame: { x: 0, y: 0, ...PAGE }, insets: INSETS },
    }),
  },
  RNCAsyncStorage: {
    multiGet: (keys, callback) =>
      callback(
        null,
        keys.map((key) => [key, storage.get(key) ?? null]),
      ),
    getAllKeys: (callback) => callback(null, [...storage.keys()]),
    multiSet(entries, callback) {
      for (const [key, text] of entries) storage.set(key, text)
      callback(null)
    },
    multiRemove(keys, callback) {
      for (const key of keys) storage.delete(key)
      callback(null)
    },
  },
  RNCNetInfo: {
    getCurrentState: async () => ({ type: 'wifi', isConnected: true, isInternetReachable: true }),
  },
  KeyboardController: { viewPositionInWindow: async () => ({ x: 0, y: 0, ...PAGE }) },
  NotifeeApiModule: {
    getConstants: () => ({ ANDROID_API_LEVEL: 34 }),
    getInitialNotification: resolveNull,
    createChannel: resolveNull,
    displayNotification: resolveNull,
    cancelAllNotificationsWithIds: resolveNull,
    cancelAllNotifications: resolveNull,
    getDisplayedNotifications: async () => [],
    stopForegroundService: resolveNull,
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

const nativeMocks = new Map()

/** The mock of a React Native module; null if a release does not have the module. */
function getNativeModule(name) {
  if (ABSENT_MODULES.test(name)) return null
  if (!nativeMocks.has(name)) nativeMocks.set(name, createMock(modules[name]))
  return nativeMocks.get(name)
}

/**
 * Returns a function that finds the mock of an Expo module by name. `SharedObject`: the class of
 * that name in the app's JavaScript context.
 */
function createExpoModules({ SharedObject }) {
  class Player extends SharedObject {
    play() {}
    pause() {}
    async replaceAsync() {}
    async seekTo() {}
  }
  const members = {
    ExpoApplication: { androidId: '9774d56d682e549c', nativeApplicationVersion: '1.0.0' },
    ExpoAudio: { AudioPlayer: Player, AudioPlaylist: Player, setAudioModeAsync: async () => {} },
    // Missing on Android: there the package calls the synchronous `digest`.
    ExpoCrypto: { digestAsync: undefined },
    ExponentImagePicker: {
      launchImageLibraryAsync: cancelPicker,
      launchCameraAsync: cancelPicker,
      getPendingResultAsync: resolveNull,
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
  const get = (target, name) => {
    if (name in target || isInternalName(name)) return target[name]
    target[name] = /^[A-Z]/.test(name) ? class extends SharedObject {} : noop
    return target[name]
  }
  const mocks = new Map()
  return (name) => {
    if (ABSENT_MODULES.test(name)) return undefined
    if (!mocks.has(name)) mocks.set(name, new Proxy(members[name] ?? {}, { get }))
    return mocks.get(name)
  }
}

/** Mocks of Nitro objects: packages create these without React Native's module registry. */
const objects = {
  CameraFactory: {
    createDeviceFactory: async () => createMock({ cameraDevices: [], getDefaultCamera: noop }),
  },
  Compressor: { compress: async () => 'file:///cache/smaller.mp4' },
}
const getNitroObject = (name) => createMock(objects[name])

module.exports = {
  PAGE,
  createExpoModules,
  getNativeModule,
  namedModules: Object.keys(modules),
  noop,
  getNitroObject,
  createMock,
}
