import { createHmac, randomBytes } from 'node:crypto'
import { isSameSecret } from '../frame/encryption'

const salt = randomBytes(32)

/** Hashes a password or PIN for storage. The salt changes with each start of the server. */
export const hashSecret = (secret: string) =>
  createHmac('sha256', salt).update(secret).digest('base64')

export const matchesSecret = (secret: string, hash: string | undefined) =>
  hash !== undefined && hash !== '' && isSameSecret(hashSecret(secret), hash)

export const newToken = () => randomBytes(32).toString('base64url')
