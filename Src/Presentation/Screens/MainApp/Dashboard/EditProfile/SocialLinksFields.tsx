import { StyleSheet, View } from 'react-native'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { SOCIAL_LINK_KINDS, socialLinkKind } from '@/Presentation/Profile/socialLinks'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { SocialLink } from './editForm'

interface SocialLinksFieldsProps {
  links: SocialLink[]
  onChange(links: SocialLink[]): void
}

/** Edits a page's links to other social networks, one link for each. */
export function SocialLinksFields({ links, onChange }: SocialLinksFieldsProps) {
  const { t } = useTranslation()
  const palette = useDravikTheme()
  const unusedKinds = SOCIAL_LINK_KINDS.filter(
    (kind) => !links.some(({ platform }) => platform === kind.platform),
  )
  const canAdd = links.length < SOCIAL_LINK_KINDS.length
  return (
    <View>
      {links.map(({ platform, url }, index) => {
        const { label, icon, placeholder } = socialLinkKind(platform)
        return (
          <View key={index} style={styles.row}>
            <Icon name={icon} size={22} color={palette.secondaryContent} style={styles.icon} />
            <View style={styles.field}>
              <TextField
                label={label}
                placeholder={placeholder}
                keyboardType="url"
                value={url}
                onChangeText={(text) =>
                  onChange(links.map((link, i) => (i === index ? { ...link, url: text } : link)))
                }
              />
            </View>
            <RoundButton
              icon="trash-outline"
              label={t('editProfile.removeLink', { name: label })}
              onPress={() => onChange(links.filter((_, i) => i !== index))}
              style={styles.remove}
            />
          </View>
        )
      })}
      <View style={styles.adds}>
        {(canAdd ? unusedKinds : []).map(({ platform, label }) => (
          <SmallButton
            key={platform}
            icon="add"
            label={t('editProfile.addLink', { name: label })}
            onPress={() => onChange([...links, { platform, url: '' }])}
          />
        ))}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  icon: { marginRight: 6, marginBottom: 16 },
  field: { flex: 1 },
  remove: { marginBottom: 16 },
  adds: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginBottom: 16 },
})
