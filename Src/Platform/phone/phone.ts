import type { AddToPhone } from './phone.types'

export const addToPhone: AddToPhone = () => {}
