// What the system gives to the packages of the app, by the names under which they look for it. The tests
// and the measured phone both take it from here. A part that is not named answers every call with nothing,
// which is enough for most packages.

const PAGE = { width: 360, height: 760 }
const INSETS = { top: 24, right: 0, bottom: 24, left: 0 }

/** No part of a release. */
const ABSENT = new RegExp(
  [
    'PlatformLocalStorage|RNC_AsyncSQLite|Observe|AppMetrics|Updates|ExpoGo',
    'EXDev|DevSettings|DevMenu|RedBox|LogBox',
    'ResumableUploadModule|FeelsVideoSpeedProcessor|FeelsEffectComposer',
  ].join('|'),
)

const nothing = () => {}
const later = async () => null
/** The person takes no photo. */
const goBack = async () => ({ canceled: true, assets: null })
const subscribe = () => ({ remove: nothing })
const isUnasked = (name) => typeof name !== 'string' || name === 'then' || name === '$$typeof'

/** Answers every call: constants with an empty record, the rest with nothing, now or later. */
const standIn = (own = {}) =>
  new Proxy(own, {
    get(part, name) {
      if (name in part) return part[name]
      if (isUnasked(name)) return undefined
      return name === 'getConstants' ? () => ({}) : nothing
    },
  })

/** What the app has stored in the open. */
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
  // As in a build without the messaging service's configuration.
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

/** A part of the system that a package of the toolkit looks for. */
function moduleNamed(name) {
  if (ABSENT.test(name)) return null
  if (!found.has(name)) found.set(name, standIn(modules[name]))
  return found.get(name)
}

/** The parts that the packages of Expo look for. `SharedObject`: of the world that they run in. */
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
    // Android has only the other one, which answers at once.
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

/** The objects of packages that talk to the system without its registry. */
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
