// Sends events from the mocked native side to the app.

/** The app's modules that native code can call, by name: each as a function that returns it. */
const callableModules = {}

const emit = (...event) => callableModules.RCTDeviceEventEmitter?.().emit(...event)

/**
 * Copies a value from Node into the app's JavaScript context: the app may reject objects from other
 * contexts.
 */
const copyIntoApp = (value) => (value === undefined ? value : JSON.parse(JSON.stringify(value)))

module.exports = { callableModules, emit, copyIntoApp }
