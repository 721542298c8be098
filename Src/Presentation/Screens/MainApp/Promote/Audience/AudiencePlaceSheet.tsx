import { useEffect, useEffectEvent, useState } from 'react'
import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native'
import { Sheet, SheetScroll } from '@/Platform/dialogs/Sheet'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { ChoiceChips } from '@/Presentation/Components/Choices/ChoiceChips'
import { SearchField } from '@/Presentation/Components/Form/SearchField'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { SheetRow, SheetTitle } from '@/Presentation/Components/Rows/SheetRow'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { SpokenText } from '@/Presentation/Components/Texts/SpokenText'
import { useBackCloses } from '@/Presentation/Hooks/useBackCloses'
import { useIsMounted } from '@/Presentation/Hooks/useIsMounted'
import { useOpenings } from '@/Presentation/Hooks/useOpenings'
import { AreaMap } from '@/Presentation/Location/AreaMap'
import { DHAKA, type Place } from '@/Presentation/Location/appLocation'
import { usePickedPlace } from '@/Presentation/Location/usePickedPlace'
import { usePlaceField } from '@/Presentation/Location/usePlaceField'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { inDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { everywhere, radiusOf } from '@/Services/Ads/audienceChoice'
import type { AdTargeting } from '@/Services/Ads/campaign'
import { isGlobal, RADIUS_KM, REGIONS } from '@/Services/Ads/targeting'
import { placeText } from '../adTexts'
import { SliderRow } from '../SliderRow'

type PlaceFields = Pick<AdTargeting, 'locationName' | 'radiusKm'>

interface AudiencePlaceSheetProps {
  visible: boolean
  onClose(): void
  targeting: AdTargeting
  /** Whether a worldwide audience can be chosen. */
  allowsGlobal?: boolean
  /** Gets all fields of the new place, so that none of the former place remains. */
  onChange(place: PlaceFields & Pick<AdTargeting, 'locationQuery'>): void
}

/** The language in which an audience's place is stored and sent to the server. */
const SENT_IN = 'en'

/** The place that the map shows first; "here": locate the phone. */
type Start = Place | 'here'

/**
 * Chooses where an audience lives: in a large city, around a point on the map or, if allowed,
 * worldwide. Each opening starts with the audience's current place.
 */
export function AudiencePlaceSheet(props: AudiencePlaceSheetProps) {
  const { visible, onClose, targeting, allowsGlobal = false, onChange } = props
  const opening = useOpenings(visible)
  /** The last place chosen on the map. The audience stores only its name, not its position. */
  const [taken, setTaken] = useState<Place>()
  const [step, setStep] = useState<{ opening: number; start?: Start }>()
  const atFirst = taken?.address === targeting.locationName ? taken : undefined
  const taking = step?.opening === opening ? step : undefined
  const start = taking ? taking.start : atFirst
  const go = (next?: Start) => setStep({ opening, start: next })
  // Back returns from the map to the list. If the sheet opened with the map, Back closes the sheet.
  useBackCloses(visible && taking?.start !== undefined, () => go())

  const choose = ({ locationName, radiusKm }: PlaceFields) => {
    const isChanged = locationName !== targeting.locationName || radiusKm !== targeting.radiusKm
    if (isChanged) onChange({ locationName, locationQuery: '', radiusKm })
    onClose()
  }
  return (
    <Sheet visible={visible} onClose={onClose} stops={['88%']} dragContent={!start} backdrop={0.45}>
      {start ? (
        <MapStep
          start={start}
          radiusKm={radiusOf(targeting)}
          onBack={() => go()}
          onConfirm={(place, radiusKm) => {
            setTaken(place)
            choose({ locationName: place.address, radiusKm })
          }}
        />
      ) : (
        <ListStep
          targeting={targeting}
          allowsGlobal={allowsGlobal}
          onChoose={choose}
          onPlace={go}
        />
      )}
    </Sheet>
  )
}

interface ListStepProps {
  targeting: AdTargeting
  allowsGlobal: boolean
  onChoose(place: PlaceFields): void
  onPlace(start: Start): void
}

function ListStep({ targeting, allowsGlobal, onChoose, onPlace }: ListStepProps) {
  const { t, language } = useTranslation()
  const region = REGIONS.find((name) => name === targeting.locationName)
  const search = usePlaceField({
    value: '',
    autoLocateOnMount: false,
    fewestLetters: 1,
    language: SENT_IN,
    onLocationSelect: (lat, lng, address) => onPlace({ lat, lng, address }),
  })
  const notice =
    search.notice === 'nothingFound' ? 'none' : search.notice === 'searchFailed' && 'failed'
  return (
    <SheetScroll contentContainerStyle={styles.list}>
      <SheetTitle title={t(allowsGlobal ? 'audience.place.title' : 'audience.place.addTitle')} />
      {allowsGlobal && (
        <SheetRow
          icon={isGlobal(targeting) ? 'checkmark-circle' : 'globe-outline'}
          label={t('audience.global')}
          onPress={() => onChoose(everywhere)}
        />
      )}
      {!region && !isGlobal(targeting) && (
        <SheetRow
          icon="checkmark-circle"
          label={placeText(targeting, language, t)}
          onPress={() => onChoose(targeting)}
        />
      )}
      <SearchField
        value={search.text}
        onChange={search.type}
        busy={search.isSearching}
        placeholder={t(allowsGlobal ? 'audience.place.search' : 'audience.place.searchRegion')}
        style={styles.inset}
      />
      {notice && (
        <SpokenText variant="semiRegular" color="secondaryContent" style={styles.inset}>
          {t(`audience.place.${notice}`)}
        </SpokenText>
      )}
      {search.found?.map((place) => (
        <SheetRow
          key={place.id}
          icon="location-outline"
          label={place.address}
          leadsOn
          onPress={() => onPlace(place)}
        />
      ))}
      <SheetRow
        icon="locate"
        label={t('audience.place.current')}
        leadsOn
        onPress={() => onPlace('here')}
      />
      <CommonTypography variant="semiRegular" fontFamily="Bold" style={styles.inset}>
        {t('audience.place.region')}
      </CommonTypography>
      <View style={styles.inset}>
        <ChoiceChips
          label={t('audience.place.region')}
          options={REGIONS.map((value) => ({ value, text: t(`audience.regions.${value}`) }))}
          chosen={region}
          onChoose={(name) => onChoose({ locationName: name, radiusKm: radiusOf(targeting) })}
        />
      </View>
    </SheetScroll>
  )
}

interface MapStepProps {
  start: Start
  radiusKm: number
  onBack(): void
  onConfirm(place: Place, radiusKm: number): void
}

function MapStep({ start, onBack, onConfirm, ...props }: MapStepProps) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const [radiusKm, setRadius] = useState(props.radiusKm)
  const picked = usePickedPlace(start === 'here' ? DHAKA : start, SENT_IN)
  const { place, isLocating, isFindingAddress, notLocated, pick, locate, settle } = picked
  // With "here", the map shows Dhaka, which cannot be confirmed, until the phone is located or a
  // point is picked.
  const [isChosen, setChosen] = useState(start !== 'here')
  if (!isChosen && (place.lat !== DHAKA.lat || place.lng !== DHAKA.lng)) setChosen(true)

  const [isTaking, setTaking] = useState(false)
  const isHere = useIsMounted()
  const take = async () => {
    setTaking(true)
    const settled = await settle()
    if (isHere()) onConfirm(settled, radiusKm)
  }

  const locateFirst = useEffectEvent(() => {
    if (start === 'here') void locate()
  })
  useEffect(() => locateFirst(), [])

  return (
    <View style={styles.step}>
      <SheetTitle title={t('audience.place.confirmTitle')} onBack={onBack} />
      <View style={styles.map}>
        <AreaMap
          lat={place.lat}
          lng={place.lng}
          radiusKm={radiusKm}
          onSelect={(lat, lng) => {
            setChosen(true)
            pick(lat, lng)
          }}
          style={styles.map}
        />
      </View>
      <View style={styles.address}>
        <Icon name="location" size={20} color={palette.primary} />
        <View style={styles.grows}>
          <SpokenText variant="semiRegular" numberOfLines={2}>
            {isLocating
              ? t('audience.place.locating')
              : notLocated
                ? t('audience.place.notLocated')
                : isFindingAddress
                  ? t('places.findingAddress')
                  : isChosen
                    ? place.address
                    : t('places.pickHelp')}
          </SpokenText>
        </View>
        <Pressable
          role="button"
          accessibilityLabel={t('audience.place.locate')}
          aria-busy={isLocating}
          disabled={isLocating}
          onPress={locate}
          style={[styles.locate, { backgroundColor: `${palette.primary}1A` }]}
        >
          {isLocating ? (
            <ActivityIndicator size={20} color={palette.primary} />
          ) : (
            <Icon name="locate" size={22} color={palette.primary} />
          )}
        </Pressable>
      </View>
      <SliderRow
        label={t('audience.place.radius')}
        textOf={(km) => t('audience.km', { count: inDigits(km, language) })}
        value={radiusKm}
        min={RADIUS_KM.least}
        max={RADIUS_KM.most}
        onMove={setRadius}
        onChange={setRadius}
      />
      <CommonTypography variant="small" color="secondaryContent">
        {t('audience.place.radiusText')}
      </CommonTypography>
      <CommonButton
        label={t('audience.place.confirm')}
        loading={isTaking}
        disabled={!isChosen || isLocating}
        onPress={take}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  list: { gap: 10, paddingBottom: 24 },
  inset: { marginHorizontal: 20 },
  step: { flex: 1, gap: 10, paddingHorizontal: 16, paddingBottom: 12 },
  // On small phones the map shrinks to make room for the rest.
  map: { flex: 1, minHeight: 120 },
  address: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 44 },
  grows: { flex: 1 },
  locate: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 44,
    height: 44,
    borderRadius: 22,
  },
})
