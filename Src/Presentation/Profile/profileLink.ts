import { settings } from '@/Core/settings'
import { share } from '@/Platform/otherApps/sharing'
import { translator } from '@/Presentation/Translations/translator'

interface SharedProfile {
  isPage: boolean
  key: string
  name: string
  username?: string
}

const MESSAGES = {
  theirs: 'profile.shareProfile',
  ownProfile: 'profile.shareOwnProfile',
  ownPage: 'profile.shareOwnPage',
} as const

/** Shares the public URL of a profile through other apps. */
export async function shareProfile(
  { isPage, key, name, username }: SharedProfile,
  whose: keyof typeof MESSAGES,
): Promise<void> {
  const t = translator.getT()
  const slug = encodeURIComponent(username || key)
  const url = `${settings.webDomain}/${isPage ? 'page' : 'user'}/${slug}`
  await share({
    title: t('profile.shareTitle', { name }),
    message: t(MESSAGES[whose], {
      name: name || t(isPage ? 'profile.thisPage' : 'profile.thisProfile'),
      address: url,
    }),
    address: url,
  })
}
