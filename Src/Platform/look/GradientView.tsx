import { LinearGradient } from 'expo-linear-gradient'
import type { GradientViewProps } from './GradientView.types'

const HORIZONTAL = { start: { x: 0, y: 0.5 }, end: { x: 1, y: 0.5 } }

export function GradientView({ horizontal = false, ...view }: GradientViewProps) {
  return <LinearGradient {...view} {...(horizontal && HORIZONTAL)} />
}
