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
import { useCloseOnBack } from '@/Presentation/Hooks/useCloseOnBack'
import { useIsMounted } from '@/Presentation/Hooks/useIsMounted'
import { useOpenCount } from '@/Presentation/Hooks/useOpenCount'
import { AreaMap } from '@/Presentation/Location/AreaMap'
import { DHAKA, type Place } from '@/Presentation/Location/appLocation'
import { usePickedPlace } from '@/Presentation/Location/usePickedPlace'
import { usePlaceField } from '@/Presentation/Location/usePlaceField'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { everywhere, radiusOf } from '@/Services/Ads/audienceChoice'
import type { AdTargeting } from '@/Services/Ads/campaign'
import { isGlobal, RADIUS_LIMITS_KM, REGIONS } from '@/Services/Ads/targeting'
import { placeText } from '../adTexts'
import { SliderRow } from '../SliderRow'

type PlaceFields = Pick<AdTargeting, 'locationName' | 'radiusKm'>

interface AudiencePlaceSheetProps {
  visible: boolean
  onClose(): void
  targeting: AdTargeting
  /** Whether a worldwide audience can be chosen. */
  allowsGlobal?: boolean
  /** Gets all fields of the new place, so that none of the previous place remains. */
  onChange(place: PlaceFields & Pick<AdTargeting, 'locationQuery'>): void
}

/** The language in which an audience's place is stored and sent to the server. */
const STORED_LANGUAGE = 'en'

/** The place that the map shows first; "here": locate the phone. */
type MapStart = Place | 'here'

/**
 * Chooses where an audience lives: in a large city, around a point on the map or, if allowed,
 * worldwide. Each opening starts with the audience's current place.
 */
export function AudiencePlaceSheet(props: AudiencePlaceSheetProps) {
  const { visible, onClose, targeting, allowsGlobal = false, onChange } = props
  const openCount = useOpenCount(visible)
  /** The last place chosen on the map. The audience stores only its name, not its position. */
  const [pickedPlace, setPickedPlace] = useState<Place>()
  const [step, setStep] = useState<{ openCount: number; start?: MapStart }>()
  const currentPlace = pickedPlace?.address === targeting.locationName ? pickedPlace : undefined
  const currentStep = step?.openCount === openCount ? step : undefined
  const start = currentStep ? currentStep.start : currentPlace
  const showStep = (next?: MapStart) => setStep({ openCount, start: next })
  // Back returns from the map to the list. If the sheet opened with the map, Back closes the sheet.
  useCloseOnBack(visible && currentStep?.start !== undefined, () => showStep())

  const choose = ({ locationName, radiusKm }: PlaceFields) => {
    const isChanged = locationName !== targeting.locationName || radiusKm !== targeting.radiusKm
    if (isChanged) onChange({ locationName, locationQuery: '', radiusKm })
    onClose()
  }
  return (
    <Sheet
      visible={visible}
      onClose={onClose}
      heights={['88%']}
      dragContent={!start}
      backdrop={0.45}
    >
      {start ? (
        <MapStep
          start={start}
          radiusKm={radiusOf(targeting)}
          onBack={() => showStep()}
          onConfirm={(place, radiusKm) => {
            setPickedPlace(place)
            choose({ locationName: place.address, radiusKm })
          }}
        />
      ) : (
        <ListStep
          targeting={targeting}
          allowsGlobal={allowsGlobal}
          onChoose={choose}
          onOpenMap={showStep}
        />
      )}
    </Sheet>
  )
}

interface ListStepProps {
  targeting: AdTargeting
  allowsGlobal: boolean
  onChoose(place: PlaceFields): void
  onOpenMap(start: MapStart): void
}

function ListStep({ targeting, allowsGlobal, onChoose, onOpenMap }: ListStepProps) {
  const { t, language } = useTranslation()
  const region = REGIONS.find((name) => name === targeting.locationName)
  const search = usePlaceField({
    value: '',
    autoLocateOnMount: false,
    minLetters: 1,
    language: STORED_LANGUAGE,
    onLocationSelect: (lat, lng, address) => onOpenMap({ lat, lng, address }),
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
      {search.suggestions?.map((place) => (
        <SheetRow
          key={place.id}
          icon="location-outline"
          label={place.address}
          hasArrow
          onPress={() => onOpenMap(place)}
        />
      ))}
      <SheetRow
        icon="locate"
        label={t('audience.place.current')}
        hasArrow
        onPress={() => onOpenMap('here')}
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
  start: MapStart
  radiusKm: number
  onBack(): void
  onConfirm(place: Place, radiusKm: number): void
}

function MapStep({ start, onBack, onConfirm, ...props }: MapStepProps) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const [radiusKm, setRadius] = useState(props.radiusKm)
  const picked = usePickedPlace(start === 'here' ? DHAKA : start, STORED_LANGUAGE)
  const { place, isLocating, isFindingAddress, hasLocatingFailed, pick, locate, waitForPlace } =
    picked
  // With "here", the map shows Dhaka, which cannot be confirmed, until the phone is located or a
  // point is picked.
  const [isChosen, setChosen] = useState(start !== 'here')
  if (!isChosen && (place.lat !== DHAKA.lat || place.lng !== DHAKA.lng)) setChosen(true)

  const [isConfirming, setConfirming] = useState(false)
  const isMounted = useIsMounted()
  const confirmPlace = async () => {
    setConfirming(true)
    const confirmedPlace = await waitForPlace()
    if (isMounted()) onConfirm(confirmedPlace, radiusKm)
  }

  const locateIfHere = useEffectEvent(() => {
    if (start === 'here') void locate()
  })
  useEffect(() => locateIfHere(), [])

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
              : hasLocatingFailed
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
        formatValue={(km) => t('audience.km', { count: formatDigits(km, language) })}
        value={radiusKm}
        min={RADIUS_LIMITS_KM.min}
        max={RADIUS_LIMITS_KM.max}
        onMove={setRadius}
        onChange={setRadius}
      />
      <CommonTypography variant="small" color="secondaryContent">
        {t('audience.place.radiusText')}
      </CommonTypography>
      <CommonButton
        label={t('audience.place.confirm')}
        loading={isConfirming}
        disabled={!isChosen || isLocating}
        onPress={confirmPlace}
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
