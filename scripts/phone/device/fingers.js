// Mocks the long presses of the gesture package.
const { emit } = require('../events')

/** Numbers with which the gesture package reports the state of a gesture. */
const [ACTIVE, END] = [4, 5]

/** The app's gestures by tag: configuration, and the view they belong to. */
const gestures = new Map()
let activeGestureTag

function reportState(state, oldState) {
  emit('onGestureHandlerStateChange', { handlerTag: activeGestureTag, state, oldState })
}

module.exports = {
  toolkit: {
    RNGestureHandlerModule: {
      createGestureHandler: (_name, tag, config) => void gestures.set(tag, { config }),
      attachGestureHandler(tag, view) {
        gestures.get(tag).view = view
      },
      dropGestureHandler: (tag) => void gestures.delete(tag),
    },
  },
  acts: {
    /**
     * Starts a long press on the innermost view that has a gesture for it. Returns false if none
     * has. `views`: the innermost first. `letGo` ends the press.
     */
    hold(views) {
      const longPresses = [...gestures].filter(([, { config }]) => config.activateAfterLongPress)
      const gestureTags = views.map(
        (view) => longPresses.find(([, gesture]) => gesture.view === view)?.[0],
      )
      activeGestureTag = gestureTags.find(Boolean)
      if (activeGestureTag) reportState(ACTIVE, 0)
      return !!activeGestureTag
    },
    letGo: () => reportState(END, ACTIVE),
  },
}
