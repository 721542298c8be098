import { Records } from '../frame/records'
import { worldPart } from '../world/world'

type Report = {
  id: number
  by: number
  type: 'POST' | 'COMMENT' | 'USER'
  target: string
  reason: string
  description: string
}

export const reportsOf = worldPart(() => new Records<Report>('report'))
