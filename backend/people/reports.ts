/*
 * Keeps the reports that people file about posts, comments or users, in server state.
 */
import { Records } from '../frame/records'
import { defineData } from '../state/serverState'

type Report = {
  id: number
  by: number
  type: 'POST' | 'COMMENT' | 'USER'
  target: string
  reason: string
  description: string
}

export const reportsOf = defineData(() => new Records<Report>('report'))
