/*
 * Offers the photo layouts as a row of tiles in a bottom sheet, each with a small drawing and a
 * name. The sheet keeps no state: the caller owns both its visibility and the chosen layout.
 * Pressing a tile reports the layout at once but does not close the sheet, so several can be tried
 * in turn. The drawings get their proportions from `photoGrid`.
 */
import { Pressable, StyleSheet, View } from 'react-native'
import { Sheet } from '@/Platform/dialogs/Sheet'
import { SheetTitle } from '@/Presentation/Components/Rows/SheetRow'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { photoGrid } from '@/Presentation/Post/Body/photoGrid'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { DraftLayout } from '@/Services/Posts/drafts/draft'

/**
 * Sets the order of the tiles. Each name is also part of a translation key, so a new layout needs
 * a text under `createPost.layout` too.
 */
const LAYOUTS: DraftLayout[] = ['default', 'classic', 'modern']
/**
 * The drawings use this number whatever the draft holds, so the tiles look the same for three
 * photos as for ten.
 */
const PHOTO_COUNT = 5

/**
 * `setLayout` and `onClose` are separate on purpose of use: choosing leaves the sheet open, and
 * closing leaves the choice as it is.
 */
interface LayoutChooseBottomSheetProps {
  showLayoutBottomSheet: boolean
  layout: DraftLayout
  setLayout(layout: DraftLayout): void
  onClose(): void
}

/** Chooses how the photos of a post are arranged. The post behind the sheet shows each choice. */
export function LayoutChooseBottomSheet({
  showLayoutBottomSheet,
  layout,
  setLayout,
  onClose,
}: LayoutChooseBottomSheetProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  return (
    <Sheet visible={showLayoutBottomSheet} onClose={onClose} heights={['34%']} backdrop={0.2}>
      <SheetTitle title={t('createPost.layout.choose')} />
      <View role="radiogroup" style={styles.row}>
        {LAYOUTS.map((name) => {
          const isChosen = name === layout
          // Must be a six-digit hex colour, because `Sketch` appends two digits for opacity: 55 in
          // hex is 85 of 255, so the drawn photos are about one third opaque.
          const colour = isChosen ? palette.primary : palette.secondaryContent
          return (
            <Pressable
              key={name}
              role="radio"
              aria-checked={isChosen}
              onPress={() => setLayout(name)}
              style={[styles.tile, { borderColor: isChosen ? palette.primary : palette.base_400 }]}
            >
              <Sketch layout={name} colour={colour} />
              <CommonTypography
                variant="semiRegular"
                fontFamily="Medium"
                textStyle={{ color: colour }}
              >
                {t(`createPost.layout.${name}`)}
              </CommonTypography>
            </Pressable>
          )
        })}
      </View>
    </Sheet>
  )
}

/** A small drawing of how a layout arranges photos. */
function Sketch({ layout, colour }: { layout: DraftLayout; colour: string }) {
  const { direction, lines } = photoGrid(layout, PHOTO_COUNT, 80)
  // Tiles run across the direction of the lines. When the lines stand side by side in a 'row',
  // each one stacks its tiles in a column; otherwise the lines are stacked and their tiles sit
  // next to each other.
  const lineDirection = direction === 'row' ? 'column' : 'row'
  return (
    <View style={[styles.sketch, { flexDirection: direction }]}>
      {lines.map(({ tiles: tileCount, length }, lineIndex) => (
        <View key={lineIndex} style={[styles.line, { flex: length, flexDirection: lineDirection }]}>
          {Array.from({ length: tileCount }, (_, tileIndex) => (
            <View key={tileIndex} style={[styles.photo, { backgroundColor: `${colour}55` }]} />
          ))}
        </View>
      ))}
    </View>
  )
}

/**
 * The sketch needs a fixed height, since its lines and photos have no size of their own and just
 * divide the space by `flex`.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 12, paddingHorizontal: 16, paddingTop: 8 },
  tile: {
    flex: 1,
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 10,
    paddingVertical: 14,
    borderWidth: 2,
    borderRadius: 14,
  },
  sketch: { gap: 3, width: '100%', height: 56 },
  line: { gap: 3 },
  photo: { flex: 1, borderRadius: 3 },
})
