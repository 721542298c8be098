import { type ReactNode, useState } from 'react'
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { Picture } from '@/Platform/photos/Picture'
import { FlickInset } from './FlickInset'

interface FlickPairProps {
  back: string
  front: string
  insetTop?: number
  style?: StyleProp<ViewStyle>
  children?: ReactNode
}

/** The two photos of a new Flick. A press swaps them on the screen, but not in the upload. */
export function FlickPair({ back, front, insetTop = 16, style, children }: FlickPairProps) {
  const [isSwapped, setSwapped] = useState(false)
  const toggleMainPhoto = () => setSwapped(!isSwapped)
  return (
    <View style={[styles.pair, style]}>
      <Pressable accessible={false} tabIndex={-1} onPress={toggleMainPhoto} style={styles.photo}>
        <Picture source={isSwapped ? front : back} style={styles.photo} />
      </Pressable>
      <FlickInset source={isSwapped ? back : front} top={insetTop} onPress={toggleMainPhoto} />
      {children}
    </View>
  )
}

const styles = StyleSheet.create({
  pair: { overflow: 'hidden', backgroundColor: '#27292f' },
  photo: { ...StyleSheet.absoluteFill },
})
