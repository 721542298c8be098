import type { ComponentType } from 'react'
import { ButtonsEntry } from './entries/ButtonsEntry'
import { CameraEntry } from './entries/CameraEntry'
import { CardsEntry } from './entries/CardsEntry'
import { ChoicesEntry } from './entries/ChoicesEntry'
import { DialogsEntry } from './entries/DialogsEntry'
import { FormEntry } from './entries/FormEntry'
import { GifsEntry } from './entries/GifsEntry'
import { HostedPageEntry } from './entries/HostedPageEntry'
import { IconsEntry } from './entries/IconsEntry'
import { LinkedTextEntry } from './entries/LinkedTextEntry'
import { NoticesEntry } from './entries/NoticesEntry'
import { PagersEntry } from './entries/PagersEntry'
import { PalettesEntry } from './entries/PalettesEntry'
import { PhoneToolsEntry } from './entries/PhoneToolsEntry'
import { PhotoLayoutsEntry } from './entries/PhotoLayoutsEntry'
import { PicturesEntry } from './entries/PicturesEntry'
import { PlaceholdersEntry } from './entries/PlaceholdersEntry'
import { PlacesEntry } from './entries/PlacesEntry'
import { PostCardsEntry } from './entries/PostCardsEntry'
import { ReactionsEntry } from './entries/ReactionsEntry'
import { SheetsEntry } from './entries/SheetsEntry'
import { SmallPartsEntry } from './entries/SmallPartsEntry'
import { SoundsEntry } from './entries/SoundsEntry'
import { TypographyEntry } from './entries/TypographyEntry'
import { VideoToolsEntry } from './entries/VideoToolsEntry'

interface GalleryEntry {
  title: string
  Entry: ComponentType
}

/** The sections of the gallery, each with a component that shows a group of shared components. */
export const galleryEntries: GalleryEntry[] = [
  { title: 'Text', Entry: TypographyEntry },
  { title: 'Colours', Entry: PalettesEntry },
  { title: 'Buttons', Entry: ButtonsEntry },
  { title: 'Form', Entry: FormEntry },
  { title: 'Choices', Entry: ChoicesEntry },
  { title: 'Cards and figures', Entry: CardsEntry },
  { title: 'Linked text', Entry: LinkedTextEntry },
  { title: 'Dialogs', Entry: DialogsEntry },
  { title: 'Small parts', Entry: SmallPartsEntry },
  { title: 'Placeholders', Entry: PlaceholdersEntry },
  { title: 'Icons', Entry: IconsEntry },
  { title: 'Pictures', Entry: PicturesEntry },
  { title: 'Post cards', Entry: PostCardsEntry },
  { title: 'Photo layouts', Entry: PhotoLayoutsEntry },
  { title: 'Places', Entry: PlacesEntry },
  { title: 'Reactions', Entry: ReactionsEntry },
  { title: 'Sheets', Entry: SheetsEntry },
  { title: 'GIFs', Entry: GifsEntry },
  { title: 'Sounds', Entry: SoundsEntry },
  { title: 'Phone tools', Entry: PhoneToolsEntry },
  { title: 'Notices', Entry: NoticesEntry },
  { title: 'Hosted page', Entry: HostedPageEntry },
  { title: 'Camera', Entry: CameraEntry },
  { title: 'Pages and threads', Entry: PagersEntry },
  { title: 'Video tools', Entry: VideoToolsEntry },
]
