import { CommonActions, StackActions } from '@react-navigation/native'
import { SideRouter } from './sideRouter'

const router = SideRouter({})
const routeNames = ['Feed', 'Post', 'Comments', 'Payment']
const given = { routeNames, routeParamList: {}, routeGetIdList: {} }

/** Whom each open screen acts as after these steps. */
function sidesAfter(...steps: Parameters<typeof router.getStateForAction>[1][]) {
  let state = router.getInitialState(given)
  for (const step of steps) {
    state = router.getRehydratedState(router.getStateForAction(state, step, given) ?? state, given)
  }
  return state.routes.map(({ name, params }) => [name, (params as { actsAs?: unknown })?.actsAs])
}

const open = (name: string, params?: object) => CommonActions.navigate(name, params)

test('what a screen opens is on the same side, and what lies below stays on its own', () => {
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

test('a screen stays on its side when somebody comes back to it with something else', () => {
  const back = CommonActions.navigate('Post', { result: 'paid' }, { pop: true })
  expect(sidesAfter(open('Post', { actsAs: 'oneself' }), open('Payment'), back)).toEqual([
    ['Feed', undefined],
    ['Post', 'oneself'],
  ])
})
