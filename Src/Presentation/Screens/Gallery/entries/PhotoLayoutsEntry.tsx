import { StyleSheet, View } from 'react-native'
import { BASE_URL } from '@/Core/Network'
import { ClassicPost, DefaultPost, ModernPost } from '@/Presentation/Post/Body/PhotoLayouts'
import { Example } from './Example'

const photos = ['kites', 'river-boats', 'ginger-cat', 'tea-garden', 'mangoes', 'alpona'].map(
  (name) => `${BASE_URL}/media/photos/${name}.jpg`,
)
const noop = () => {}
const controls = { postMode: true, handleEdit: noop, handleRemove: noop }

/** The layouts of photos in a post that is being written. */
export function PhotoLayoutsEntry() {
  return (
    <View style={styles.list}>
      <Example name="one photo, with its controls">
        <DefaultPost images={photos.slice(0, 1)} {...controls} />
      </Example>
      <Example name="default">
        <DefaultPost images={photos} {...controls} />
      </Example>
      <Example name="modern">
        <ModernPost images={photos} {...controls} />
      </Example>
      <Example name="classic">
        <ClassicPost images={photos} {...controls} />
      </Example>
      <Example name="a photo that does not come">
        <DefaultPost images={[`${BASE_URL}/media/photos/none.jpg`]} />
      </Example>
    </View>
  )
}

const styles = StyleSheet.create({ list: { gap: 16 } })
