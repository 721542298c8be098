import { View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import type { TypographyVariant } from '@/Presentation/Theme/typography'
import { getTypographyVariants } from '@/Presentation/Theme/typography'

const fontWeights = ['Light', 'Regular', 'Medium', 'SemiBold', 'Bold'] as const

export function TypographyEntry() {
  const variants = Object.keys(getTypographyVariants('Regular', useDravikTheme()))
  return (
    <>
      <View>
        {(variants as TypographyVariant[]).map((variant) => (
          <CommonTypography key={variant} variant={variant} numberOfLines={1}>
            {variant} কিন্তু আমরা বাংলাদেশ
          </CommonTypography>
        ))}
      </View>
      <View>
        {fontWeights.map((weight) => (
          <CommonTypography key={weight} fontFamily={weight}>
            {weight}: Hello, ১২৩ শুভেচ্ছা ৳500
          </CommonTypography>
        ))}
      </View>
      <CommonTypography>
        রক্তের গ্রুপ বেছে নিন। হাসপাতালের নাম, রোগীর অবস্থা আর কবে লাগবে লিখুন, তাহলে দাতারা দ্রুত সাড়া দিতে পারবেন।
      </CommonTypography>
    </>
  )
}
