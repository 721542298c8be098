import type { ResponsiveSize } from '@/Presentation/Theme/sizes'

/** Three and a half cards fill the row, so that one sees that there are more. */
export const cardSize = ({ RWidth, OrientationRS: rs }: ResponsiveSize) => {
  const card = (RWidth - rs(32) - rs(30)) / 3.5
  return { width: card, height: card * 1.72, disc: rs(44) }
}
