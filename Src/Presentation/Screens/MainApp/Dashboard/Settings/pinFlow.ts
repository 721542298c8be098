import { digitsOf } from '@/Services/AppLock/lockState'

/** "check…": the present PIN is asked for before it is changed or the lock is turned off. */
export type PinStep = 'create' | 'confirm' | 'manage' | 'checkToChange' | 'checkToTurnOff'

interface PinFlow {
  step: PinStep
  /** Whether the lock was on when this began, or has been turned on since. */
  isOn: boolean
  entry: string
  /** The chosen PIN, while it is asked for once more. */
  first: string
  error?: string
  isBusy: boolean
}

type PinEvent =
  | { type: 'typed'; value: string }
  | { type: 'went'; to: PinStep }
  | { type: 'back' }
  /** The chosen PIN is to be typed again. */
  | { type: 'chosen' }
  | { type: 'sent' }
  | { type: 'saved' }
  /** `keeps`: the entry was not at fault. */
  | { type: 'refused'; error: string; keeps?: boolean }

const at = (step: PinStep, isOn: boolean): PinFlow => ({
  step,
  isOn,
  entry: '',
  first: '',
  isBusy: false,
})

const home = (isOn: boolean): PinStep => (isOn ? 'manage' : 'create')

export const startOfPinFlow = (isOn: boolean): PinFlow => at(home(isOn), isOn)

export function pinFlow(state: PinFlow, event: PinEvent): PinFlow {
  switch (event.type) {
    case 'typed':
      return { ...state, entry: digitsOf(event.value), error: undefined }
    case 'went':
      return at(event.to, state.isOn)
    case 'back':
      return at(state.step === 'confirm' ? 'create' : home(state.isOn), state.isOn)
    case 'chosen':
      return { ...at('confirm', state.isOn), first: state.entry }
    case 'sent':
      return { ...state, isBusy: true, error: undefined }
    case 'saved':
      return at('manage', true)
    case 'refused': {
      const entry = event.keeps ? state.entry : ''
      return { ...state, isBusy: false, error: event.error, entry }
    }
  }
}
