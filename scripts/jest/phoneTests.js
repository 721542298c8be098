const { configure } = require('@testing-library/react-native')

// Nothing is compiled yet on a fresh clone, and screens load when they are opened.
jest.setTimeout(120_000)
configure({
  asyncUtilTimeout: 60_000,
  // What lies over the app stands inside it here, since only the system moves it out. It would be
  // hidden together with the ground beneath it.
  defaultIncludeHiddenElements: true,
})

// The app draws by itself, as it does on a phone, and not only when a test says so.
beforeEach(() => {
  globalThis.IS_REACT_ACT_ENVIRONMENT = false
})
