import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { ChoiceChips } from '@/Presentation/Components/Choices/ChoiceChips'
import type { FieldState } from '@/Presentation/Components/Form/Field'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { AdButton } from '@/Services/Ads/campaign'
import { AD_CTA_OPTIONS, keysOf } from '@/Services/Ads/options'

interface ButtonSectionProps {
  cta: AdButton
  onChoose(cta: AdButton): void
  link: string
  onLink(link: string): void
  linkFieldState: FieldState
}

export function ButtonSection({ cta, onChoose, link, onLink, linkFieldState }: ButtonSectionProps) {
  const { t } = useTranslation()
  return (
    <Card
      title={t('promote.buttonTitle')}
      end={<SecondaryText>{t('promote.buttonDefault')}</SecondaryText>}
    >
      <ChoiceChips
        label={t('promote.buttonTitle')}
        options={keysOf(AD_CTA_OPTIONS).map((value) => ({
          value,
          text: t(`promote.buttons.${value}`),
        }))}
        chosen={cta}
        onChoose={onChoose}
      />
      {AD_CTA_OPTIONS[cta].requiresUrl && (
        <TextField
          label={t('promote.link')}
          placeholder={t('promote.linkHint')}
          keyboardType="url"
          required
          {...linkFieldState}
          value={link}
          onChangeText={onLink}
        />
      )}
      {cta === 'FOLLOW' && <SecondaryText>{t('promote.followText')}</SecondaryText>}
    </Card>
  )
}
