import { showUntilAnswered } from '../dialogs/questions'
import { PlatformError } from '../phone/error'
import { EditorScreen } from './EditorScreen'
import type { EditPhoto } from './photoEditor.types'
import { pictureSize } from './pictures'

export const editPhoto: EditPhoto = async (url, stickers) => {
  const size = await pictureSize(url)
  if (!size) throw new PlatformError('failed', 'The photo could not be opened.')
  return showUntilAnswered<string>((answer) => (
    <EditorScreen url={url} size={size} stickers={stickers} onAnswer={answer} />
  ))
}
