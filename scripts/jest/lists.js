// Makes vertical lists in tests report their layout and scroll, as on a phone.
const { cloneElement } = require('react')
const { ScrollView, StyleSheet } = require('react-native')
const { PAGE } = require('../phone/native')
const { Scroller } = require('../phone/scroller')

const childrenOf = ({ child }) => {
  const all = []
  for (let node = child; node; node = node.sibling) all.push(node)
  return all
}

/** The current version of a fiber. React keeps two of each, one of which is on the screen. */
function currentFiber(fiber) {
  if (!fiber.return) return fiber.stateNode.current
  const siblings = childrenOf(currentFiber(fiber.return))
  return siblings.find((sibling) => sibling === fiber || sibling === fiber.alternate)
}

const viewsIn = (fiber) =>
  childrenOf(fiber).flatMap((child) => (typeof child.type === 'string' ? child : viewsIn(child)))

const findName = (view) =>
  view.memoizedProps.testID ??
  viewsIn(view).reduce((name, inside) => name ?? findName(inside), undefined)

const toRow = (view) => ({
  ...StyleSheet.flatten(view.memoizedProps.style),
  view: view.stateNode,
  name: findName(view),
  isText: view.type === 'Text',
  get children() {
    return viewsIn(view).map(toRow)
  },
})

class SimulatedList {
  scroller = new Scroller(PAGE)
  #list
  #parts = new Map()
  #timer

  constructor(list) {
    this.#list = list
  }

  /** Lays out the rows right after a render. The app gets the layout events later. */
  layOut() {
    const [scrollView] = viewsIn(currentFiber(this.#list._reactInternals))
    const rows = viewsIn(viewsIn(scrollView).at(-1))
    this.#parts = new Map(rows.map((part) => [part.stateNode, part.memoizedProps]))
    this.scroller.layOut(rows.map(toRow), this.#list.props)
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
    const { onContentSizeChange, ...listProps } = this.#list.props
    if (view === 'content') {
      const { width, height } = nativeEvent.layout
      return onContentSizeChange?.(width, height)
    }
    const { onLayout, onScroll } = view === 'list' ? listProps : this.#parts.get(view)
    if (event === 'scroll') onScroll?.({ timeStamp: Date.now(), nativeEvent })
    else onLayout?.({ nativeEvent })
  }
}

const simulatedLists = new WeakMap()
const { render } = ScrollView.prototype

Object.assign(ScrollView.prototype, {
  componentDidMount() {
    if (this.props.horizontal) return
    simulatedLists.set(this, new SimulatedList(this))
    simulatedLists.get(this).layOut()
  },
  componentDidUpdate() {
    simulatedLists.get(this)?.layOut()
  },
  componentWillUnmount() {
    simulatedLists.get(this)?.end()
  },
  scrollTo({ y = 0 }) {
    simulatedLists.get(this)?.scrollTo(y)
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
 * @param {import('react-test-renderer').ReactTestInstance} element
 * @returns {Scroller}
 */
exports.scrollerOf = (element) =>
  simulatedLists.has(element.instance)
    ? simulatedLists.get(element.instance).scroller
    : exports.scrollerOf(element.parent)
