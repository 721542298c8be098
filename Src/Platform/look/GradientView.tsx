import { LinearGradient } from 'expo-linear-gradient'
import type { GradientViewProps } from './GradientView.types'

const ACROSS = { start: { x: 0, y: 0.5 }, end: { x: 1, y: 0.5 } }

export function GradientView({ across = false, ...view }: GradientViewProps) {
  return <LinearGradient {...view} {...(across && ACROSS)} />
}
