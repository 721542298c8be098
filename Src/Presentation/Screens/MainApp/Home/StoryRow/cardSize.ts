import type { ResponsiveSize } from '@/Presentation/Theme/sizes'

/** Three and a half cards fill the row, so that one sees that there are more. */
export const cardSize = ({ RWidth, OrientationRS: rs }: ResponsiveSize) => {
  const width = (RWidth - rs(32) - rs(30)) / 3.5
  return { width, height: width * 1.72, ringSize: rs(44) }
}
