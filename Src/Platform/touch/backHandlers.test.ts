import { addBackHandler, closeOverlays, pressBack } from './backHandlers'

it('closes the sheets over a screen before another one opens, but not the screen itself', () => {
  const closed: string[] = []
  const add = (name: string, isOverlay?: boolean) =>
    addBackHandler(() => closed.push(name) > 0, { isOverlay })
  const removers = [add('screen'), add('sheet', true), add('menu', true)]
  pressBack()
  expect(closed).toEqual(['menu'])
  closeOverlays()
  expect(closed).toEqual(['menu', 'menu', 'sheet'])
  for (const remove of removers) remove()
  expect(pressBack()).toBe(false)
})
