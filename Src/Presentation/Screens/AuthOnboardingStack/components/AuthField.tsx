import { type Ref, useEffect, useState } from 'react'
import { Animated, Pressable, StyleSheet, TextInput, type TextInputProps, View } from 'react-native'
import { Icon } from '@/Presentation/Components/Icon'
import { useAppTheme } from '@/Presentation/Theme/theme'
import { customFont } from '@/Presentation/Theme/typography'

export interface AuthFieldProps extends Omit<TextInputProps, 'style' | 'secureTextEntry'> {
  label: string
  /** A password: hidden until the person asks to see it. */
  secret?: boolean
  ref?: Ref<TextInput>
}

/** An outlined field whose label makes room for what is typed. */
export function AuthField({
  label,
  secret = false,
  placeholder,
  onFocus,
  onBlur,
  ref,
  ...rest
}: AuthFieldProps) {
  const { colors } = useAppTheme()
  const [focused, setFocused] = useState(false)
  const [hidden, setHidden] = useState(secret)
  const raised = focused || Boolean(rest.value)
  return (
    <View
      style={[
        styles.frame,
        {
          backgroundColor: colors.base_100,
          borderColor: focused ? colors.primary : `${colors.text5}${colors.dark ? 'CC' : '40'}`,
        },
      ]}
    >
      <Label
        text={label}
        raised={raised}
        color={focused ? colors.primary : colors.secondaryContent}
      />
      <TextInput
        ref={ref}
        accessibilityLabel={label}
        autoCapitalize="none"
        autoCorrect={false}
        placeholder={raised ? placeholder : undefined}
        placeholderTextColor={colors.secondaryContent}
        selectionColor={colors.primary}
        {...rest}
        secureTextEntry={hidden}
        onFocus={(event) => {
          setFocused(true)
          onFocus?.(event)
        }}
        onBlur={(event) => {
          setFocused(false)
          onBlur?.(event)
        }}
        style={[styles.input, { color: colors.text1 }]}
      />
      {secret && (
        <Pressable
          role="button"
          accessibilityLabel={hidden ? 'Show password' : 'Hide password'}
          hitSlop={8}
          onPress={() => setHidden(!hidden)}
          style={styles.eye}
        >
          <Icon
            name={hidden ? 'eye-off-outline' : 'eye-outline'}
            size={22}
            color={colors.secondaryContent}
          />
        </Pressable>
      )}
    </View>
  )
}

/** Over the line while the field is empty, small above it once it is raised. */
function Label({ text, raised, color }: { text: string; raised: boolean; color: string }) {
  const [height] = useState(() => new Animated.Value(raised ? 1 : 0))
  useEffect(() => {
    const toValue = raised ? 1 : 0
    Animated.timing(height, { toValue, duration: 120, useNativeDriver: false }).start()
  }, [raised, height])
  const between = (...outputRange: number[]) =>
    height.interpolate({ inputRange: [0, 1], outputRange })
  const transform = [{ translateY: between(0, -10) }, { scale: between(1, 0.75) }]
  return (
    <Animated.Text aria-hidden numberOfLines={1} style={[styles.label, { color, transform }]}>
      {text}
    </Animated.Text>
  )
}

const styles = StyleSheet.create({
  frame: { height: 58, flexDirection: 'row', borderWidth: 1, borderRadius: 14, marginBottom: 16 },
  label: {
    position: 'absolute',
    left: 16,
    right: 48,
    top: 18,
    fontFamily: customFont.PrimaryRegular,
    fontSize: 16,
    lineHeight: 20,
    transformOrigin: 'left top',
    pointerEvents: 'none',
  },
  input: {
    flex: 1,
    paddingHorizontal: 16,
    paddingTop: 22,
    paddingBottom: 6,
    fontFamily: customFont.PrimaryRegular,
    fontSize: 16,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  eye: { width: 48, alignItems: 'center', justifyContent: 'center' },
})
