import type { ChangeSpeed } from './changeSpeed.types'

export const changeSpeed: ChangeSpeed = async (address) => address
