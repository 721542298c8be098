import type { EditPhoto } from './photoEditor.types'

export const editPhoto: EditPhoto = async () => null
