import { CommonActions, StackActions } from '@react-navigation/native'
import { SideRouter } from './sideRouter'

const router = SideRouter({})
const routeNames = ['Feed', 'Post', 'Comments', 'Payment']
const given = { routeNames, routeParamList: {}, routeGetIdList: {} }

/** The open screens after these steps, each with its actor (`actsAs`). */
function sidesAfter(...steps: Parameters<typeof router.getStateForAction>[1][]) {
  let state = router.getInitialState(given)
  for (const step of steps) {
    state = router.getRehydratedState(router.getStateForAction(state, step, given) ?? state, given)
  }
  return state.routes.map(({ name, params }) => [name, (params as { actsAs?: unknown })?.actsAs])
}

const open = (name: string, params?: object) => CommonActions.navigate(name, params)

test('a screen passes its actor on to the screens that it opens, and not to those below', () => {
  expect(sidesAfter(open('Post', { actsAs: 7 }), open('Comments'))).toEqual([
    ['Feed', undefined],
    ['Post', 7],
    ['Comments', 7],
  ])
  expect(sidesAfter(open('Post', { actsAs: 7 }), StackActions.pop(), open('Comments'))).toEqual([
    ['Feed', undefined],
    ['Comments', undefined],
  ])
})

test('a screen keeps its actor when the person returns to it with new parameters', () => {
  const back = CommonActions.navigate('Post', { result: 'paid' }, { pop: true })
  expect(sidesAfter(open('Post', { actsAs: 'oneself' }), open('Payment'), back)).toEqual([
    ['Feed', undefined],
    ['Post', 'oneself'],
  ])
})
