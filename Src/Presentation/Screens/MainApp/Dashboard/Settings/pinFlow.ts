import { digitsOf } from '@/Services/AppLock/lockState'

/** The "check…" steps ask for the current PIN, before changing it or turning off the lock. */
export type PinStep = 'create' | 'confirm' | 'manage' | 'checkToChange' | 'checkToTurnOff'

interface PinFlow {
  step: PinStep
  /** Whether the app lock was on when the flow started, or has been turned on since. */
  isOn: boolean
  entry: string
  /** The new PIN, while the user has to enter it again. */
  first: string
  error?: string
  isBusy: boolean
}

type PinEvent =
  | { type: 'typed'; value: string }
  | { type: 'went'; to: PinStep }
  | { type: 'back' }
  /** A new PIN was entered: ask for it again. */
  | { type: 'chosen' }
  | { type: 'sent' }
  | { type: 'saved' }
  /** `keeps`: keep the typed PIN, which did not cause the error. */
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
