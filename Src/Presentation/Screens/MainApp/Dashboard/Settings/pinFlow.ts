import { pinDigits } from '@/Services/AppLock/lockState'

/** The "check…" steps ask for the current PIN, before changing it or turning off the lock. */
export type PinStep = 'create' | 'confirm' | 'manage' | 'checkToChange' | 'checkToTurnOff'

interface PinFlow {
  step: PinStep
  /** Whether the app lock was on when the flow started, or has been turned on since. */
  isLockOn: boolean
  pin: string
  /** The new PIN, while the user has to enter it again. */
  newPin: string
  error?: string
  isBusy: boolean
}

type PinEvent =
  | { type: 'typed'; value: string }
  | { type: 'went'; nextStep: PinStep }
  | { type: 'back' }
  /** A new PIN was entered: ask for it again. */
  | { type: 'chosen' }
  | { type: 'sent' }
  | { type: 'saved' }
  /** `keepsPin`: keep the typed PIN, which did not cause the error. */
  | { type: 'refused'; error: string; keepsPin?: boolean }

const freshState = (step: PinStep, isLockOn: boolean): PinFlow => ({
  step,
  isLockOn,
  pin: '',
  newPin: '',
  isBusy: false,
})

const firstStep = (isLockOn: boolean): PinStep => (isLockOn ? 'manage' : 'create')

export const startPinFlow = (isLockOn: boolean): PinFlow =>
  freshState(firstStep(isLockOn), isLockOn)

/** `went`: another step was opened. `chosen`: a new PIN was typed, and has to be typed again. */
export function reducePinFlow(state: PinFlow, event: PinEvent): PinFlow {
  switch (event.type) {
    case 'typed':
      return { ...state, pin: pinDigits(event.value), error: undefined }
    case 'went':
      return freshState(event.nextStep, state.isLockOn)
    case 'back':
      return freshState(
        state.step === 'confirm' ? 'create' : firstStep(state.isLockOn),
        state.isLockOn,
      )
    case 'chosen':
      return { ...freshState('confirm', state.isLockOn), newPin: state.pin }
    case 'sent':
      return { ...state, isBusy: true, error: undefined }
    case 'saved':
      return freshState('manage', true)
    case 'refused': {
      const pin = event.keepsPin ? state.pin : ''
      return { ...state, isBusy: false, error: event.error, pin }
    }
  }
}
