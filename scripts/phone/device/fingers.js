// Fingers that rest on what waits for that.
const { emit } = require('../events')

/** Among the states that the gestures' package tells. */
const [ACTIVE, END] = [4, 5]

/** By tag: what the app has asked for, and the view it is on. */
const gestures = new Map()
let held

function tellHeld(state, oldState) {
  emit('onGestureHandlerStateChange', { handlerTag: held, state, oldState })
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
    /** The finger rests on these views, the innermost first. True if one of them follows it from now on. */
    hold(views) {
      const waiting = [...gestures].filter(([, { config }]) => config.activateAfterLongPress)
      const tags = views.map((view) => waiting.find(([, gesture]) => gesture.view === view)?.[0])
      held = tags.find(Boolean)
      if (held) tellHeld(ACTIVE, 0)
      return !!held
    },
    letGo: () => tellHeld(END, ACTIVE),
  },
}
