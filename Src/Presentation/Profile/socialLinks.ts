import type { IconName } from '@/Presentation/Components/Pictures/Icon'

interface SocialLinkKind {
  /** The server's name for the service. */
  platform: string
  label: string
  icon: IconName
  placeholder: string
}

/** The services whose profiles a page can link to. */
export const SOCIAL_LINK_KINDS: readonly SocialLinkKind[] = [
  {
    platform: 'twitter',
    label: 'X (Twitter)',
    icon: 'logo-twitter',
    placeholder: 'https://x.com/yourhandle',
  },
  {
    platform: 'youtube',
    label: 'YouTube',
    icon: 'logo-youtube',
    placeholder: 'https://youtube.com/@yourchannel',
  },
  {
    platform: 'tiktok',
    label: 'TikTok',
    icon: 'logo-tiktok',
    placeholder: 'https://tiktok.com/@yourhandle',
  },
  {
    platform: 'linkedin',
    label: 'LinkedIn',
    icon: 'logo-linkedin',
    placeholder: 'https://linkedin.com/in/yourprofile',
  },
]

/** A service that this version does not know is shown under the server's name for it. */
export const socialLinkKind = (platform: string): SocialLinkKind =>
  SOCIAL_LINK_KINDS.find((kind) => kind.platform === platform) ?? {
    platform,
    label: platform,
    icon: 'link-outline',
    placeholder: 'https://...',
  }
