const { configure } = require('@testing-library/react-native')

// Long timeouts: on a fresh clone, a screen's code is only compiled when a test opens the screen.
jest.setTimeout(120_000)
configure({
  asyncUtilTimeout: 60_000,
  // In tests, overlays are rendered inside the screen that they cover. That screen is marked as
  // hidden, so queries would not find the overlay either.
  defaultIncludeHiddenElements: true,
})

// Lets the app render by itself, as on a phone, not only inside `act`.
beforeEach(() => {
  globalThis.IS_REACT_ACT_ENVIRONMENT = false
})
