import { StyleSheet, View } from 'react-native'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { RoundButton } from '@/Presentation/Components/RoundButton'
import { SmallButton } from '@/Presentation/Relations/SmallButton'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { SocialLink } from './editForm'

const SOCIAL_LINK_KINDS = [
  { platform: 'twitter', label: 'X (Twitter)' },
  { platform: 'youtube', label: 'YouTube' },
  { platform: 'tiktok', label: 'TikTok' },
  { platform: 'linkedin', label: 'LinkedIn' },
]

interface SocialLinksFieldsProps {
  links: SocialLink[]
  onChange(links: SocialLink[]): void
}

/** Where else a page can be found; one address for each service. */
export function SocialLinksFields({ links, onChange }: SocialLinksFieldsProps) {
  const { t } = useTranslation()
  const labelOf = (platform: string) =>
    SOCIAL_LINK_KINDS.find((kind) => kind.platform === platform)?.label ?? platform
  const missing = SOCIAL_LINK_KINDS.filter(
    (kind) => !links.some(({ platform }) => platform === kind.platform),
  )
  const hasRoom = links.length < SOCIAL_LINK_KINDS.length
  return (
    <View>
      {links.map(({ platform, url }, index) => (
        <View key={index} style={styles.row}>
          <View style={styles.field}>
            <TextField
              label={labelOf(platform)}
              placeholder={t('editProfile.addressHint')}
              keyboardType="url"
              value={url}
              onChangeText={(text) =>
                onChange(links.map((link, at) => (at === index ? { ...link, url: text } : link)))
              }
            />
          </View>
          <RoundButton
            icon="trash-outline"
            label={t('editProfile.removeLink', { name: labelOf(platform) })}
            onPress={() => onChange(links.filter((_, at) => at !== index))}
            style={styles.remove}
          />
        </View>
      ))}
      <View style={styles.adds}>
        {(hasRoom ? missing : []).map(({ platform, label }) => (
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
  field: { flex: 1 },
  remove: { marginBottom: 16 },
  adds: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginBottom: 16 },
})
