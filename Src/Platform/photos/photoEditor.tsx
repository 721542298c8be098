import { ask } from '../dialogs/questions'
import { PlatformError } from '../phone/error'
import { EditorScreen } from './EditorScreen'
import type { EditPhoto } from './photoEditor.types'
import { pictureSize } from './pictures'

export const editPhoto: EditPhoto = async (address, stickers) => {
  const size = await pictureSize(address)
  if (!size) throw new PlatformError('failed', 'The photo could not be opened.')
  return ask<string>((answer) => (
    <EditorScreen address={address} size={size} stickers={stickers} onAnswer={answer} />
  ))
}
