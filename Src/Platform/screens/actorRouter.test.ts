import { CommonActions, StackActions } from '@react-navigation/native'
import { ActorKeepingRouter } from './actorRouter'

const router = ActorKeepingRouter({})
const routeNames = ['Feed', 'Post', 'Comments', 'Payment']
const options = { routeNames, routeParamList: {}, routeGetIdList: {} }

/** The open screens after these steps, each with its actor (`actsAs`). */
function actorsAfter(...steps: Parameters<typeof router.getStateForAction>[1][]) {
  let state = router.getInitialState(options)
  for (const step of steps) {
    state = router.getRehydratedState(
      router.getStateForAction(state, step, options) ?? state,
      options,
    )
  }
  return state.routes.map(({ name, params }) => [name, (params as { actsAs?: unknown })?.actsAs])
}

const open = (name: string, params?: object) => CommonActions.navigate(name, params)

test('a screen passes its actor on to the screens that it opens, and not to those below', () => {
  expect(actorsAfter(open('Post', { actsAs: 7 }), open('Comments'))).toEqual([
    ['Feed', undefined],
    ['Post', 7],
    ['Comments', 7],
  ])
  expect(actorsAfter(open('Post', { actsAs: 7 }), StackActions.pop(), open('Comments'))).toEqual([
    ['Feed', undefined],
    ['Comments', undefined],
  ])
})

test('a screen keeps its actor when the person returns to it with new parameters', () => {
  const back = CommonActions.navigate('Post', { result: 'paid' }, { pop: true })
  expect(actorsAfter(open('Post', { actsAs: 'oneself' }), open('Payment'), back)).toEqual([
    ['Feed', undefined],
    ['Post', 'oneself'],
  ])
})
