import { View } from 'react-native'
import type { CameraProps, Cameras } from './Camera.types'

export type { CameraHandle, CameraInfo, CameraProps, RecordedVideo } from './Camera.types'

export const cameras: Cameras['cameras'] = async () => []

export function Camera({ style, testID }: CameraProps) {
  return <View style={style} testID={testID} />
}
