// Makes vertical lists in tests report their layout and scroll, as on a phone.
const { cloneElement } = require('react')
const { ScrollView, StyleSheet } = require('react-native')
const { PAGE } = require('../phone/native')
const { Scroller } = require('../phone/scroller')

const childrenOf = ({ child }) => {
  const all = []
  for (let at = child; at; at = at.sibling) all.push(at)
  return all
}

/** The current version of a fiber. React keeps two of each, one of which is on the screen. */
function standing(fiber) {
  if (!fiber.return) return fiber.stateNode.current
  const around = childrenOf(standing(fiber.return))
  return around.find((one) => one === fiber || one === fiber.alternate)
}

const viewsIn = (fiber) =>
  childrenOf(fiber).flatMap((one) => (typeof one.type === 'string' ? one : viewsIn(one)))

const nameOf = (view) =>
  view.memoizedProps.testID ??
  viewsIn(view).reduce((name, inside) => name ?? nameOf(inside), undefined)

const partOf = (view) => ({
  ...StyleSheet.flatten(view.memoizedProps.style),
  view: view.stateNode,
  name: nameOf(view),
  isText: view.type === 'Text',
  get children() {
    return viewsIn(view).map(partOf)
  },
})

class PlayedList {
  scroller = new Scroller(PAGE)
  #list
  #parts = new Map()
  #timer

  constructor(list) {
    this.#list = list
  }

  /** Lays out the rows right after a render. The app gets the layout events later. */
  layOut() {
    const [system] = viewsIn(standing(this.#list._reactInternals))
    const parts = viewsIn(viewsIn(system).at(-1))
    this.#parts = new Map(parts.map((part) => [part.stateNode, part.memoizedProps]))
    this.scroller.layOut(parts.map(partOf), this.#list.props)
    this.#reportSoon()
  }

  scrollTo(top) {
    this.scroller.scrollTo(top)
    this.#reportSoon()
  }

  #reportSoon() {
    this.#timer ??= setTimeout(() => {
      this.#timer = undefined
      this.scroller.report((view, event, nativeEvent) => this.#tell(view, event, nativeEvent))
    })
  }

  end() {
    clearTimeout(this.#timer)
  }

  #tell(view, event, nativeEvent) {
    const { onContentSizeChange, ...list } = this.#list.props
    if (view === 'content') {
      const { width, height } = nativeEvent.layout
      return onContentSizeChange?.(width, height)
    }
    const { onLayout, onScroll } = view === 'list' ? list : this.#parts.get(view)
    if (event === 'scroll') onScroll?.({ timeStamp: Date.now(), nativeEvent })
    else onLayout?.({ nativeEvent })
  }
}

const played = new WeakMap()
const { render } = ScrollView.prototype

Object.assign(ScrollView.prototype, {
  componentDidMount() {
    if (this.props.horizontal) return
    played.set(this, new PlayedList(this))
    played.get(this).layOut()
  },
  componentDidUpdate() {
    played.get(this)?.layOut()
  },
  componentWillUnmount() {
    played.get(this)?.end()
  },
  scrollTo({ y = 0 }) {
    played.get(this)?.scrollTo(y)
  },
  /** When a test fires the `onScroll` of a list, scrolls the simulated list too. */
  render() {
    if (this.props.horizontal) return render.call(this)
    const onScroll = ({ nativeEvent }) => this.scrollTo(nativeEvent.contentOffset)
    return cloneElement(render.call(this), { onScroll })
  },
})

/**
 * The simulated scroll view of a list that a test has found.
 * @param {import('react-test-renderer').ReactTestInstance} found
 * @returns {Scroller}
 */
exports.scrollerOf = (found) =>
  played.has(found.instance)
    ? played.get(found.instance).scroller
    : exports.scrollerOf(found.parent)
