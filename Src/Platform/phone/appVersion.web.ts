import { expo } from '../../../app.json'

export const appVersion: string = expo.version
