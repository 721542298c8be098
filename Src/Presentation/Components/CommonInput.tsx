import { type StyleProp, TextInput, type TextStyle, View, type ViewStyle } from 'react-native'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { customFont } from '@/Presentation/Theme/typography'
import { Icon, type IconName } from './Icon'

export interface CommonInputProps {
  placeholder?: string
  placeholderTextColor?: string
  leftIcon?: IconName
  /** "contact" sets the icon apart with a line. */
  variant?: 'contact'
  viewStyle?: StyleProp<ViewStyle>
  textInputStyle?: StyleProp<TextStyle>
}

/** A framed text field that keeps what is typed to itself. */
export function CommonInput({
  placeholder = '',
  placeholderTextColor,
  leftIcon,
  variant,
  viewStyle,
  textInputStyle,
}: CommonInputProps) {
  const { Rp } = useResponsiveSize()
  const palette = useDravikTheme()
  const isContact = variant === 'contact'
  const frame: ViewStyle = {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 48,
    paddingHorizontal: Rp(isContact ? 25 : 50),
    borderRadius: Rp(isContact ? 30 : 38),
    backgroundColor: palette.surface4,
  }
  return (
    <View style={[frame, viewStyle]}>
      {leftIcon && (
        <Icon name={leftIcon} size={Rp(isContact ? 45 : 40)} color={palette.secondaryContent} />
      )}
      {isContact && (
        <View
          style={{
            alignSelf: 'stretch',
            width: Rp(2.5),
            marginLeft: Rp(25),
            marginRight: Rp(28),
            backgroundColor: palette.primary,
          }}
        />
      )}
      <TextInput
        autoCorrect={false}
        placeholder={placeholder}
        placeholderTextColor={placeholderTextColor ?? palette.secondaryContent}
        style={[
          {
            flex: 1,
            paddingHorizontal: Rp(15),
            color: palette.text1,
            fontFamily: customFont.PrimaryRegular,
            fontSize: Rp(40),
          },
          textInputStyle,
        ]}
      />
    </View>
  )
}
