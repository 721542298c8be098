import { createHmac, randomBytes } from 'node:crypto'
import { sameText } from '../frame/sealing'

const salt = randomBytes(32)

/** Passwords and PINs are kept as such marks, which hold as long as the process runs. */
export const hashSecret = (secret: string) =>
  createHmac('sha256', salt).update(secret).digest('base64')

export const isSecret = (secret: string, mark: string | undefined) =>
  mark !== undefined && mark !== '' && sameText(hashSecret(secret), mark)

export const newToken = () => randomBytes(32).toString('base64url')
