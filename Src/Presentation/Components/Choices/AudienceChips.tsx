import { useTranslation } from '@/Presentation/Translations/translator'
import type { Visibility } from '@/Services/Posts/sending/newPost'
import { ChoiceChips } from './ChoiceChips'

const AUDIENCES = {
  PUBLIC: { icon: 'earth', name: 'public' },
  FRIENDS: { icon: 'people', name: 'friends' },
  PRIVATE: { icon: 'lock-closed', name: 'onlyMe' },
} as const

interface AudienceChipsProps<Choice extends Visibility> {
  choices: readonly Choice[]
  chosen: Choice
  onChoose(choice: Choice): void
  /** For a page: it has followers instead of friends. */
  isPage?: boolean
}

/** Lets the author choose who can see a post or story. */
export function AudienceChips<Choice extends Visibility>(props: AudienceChipsProps<Choice>) {
  const { choices, chosen, onChoose, isPage = false } = props
  const { t } = useTranslation()
  const options = choices.map((value) => {
    const { icon, name } = AUDIENCES[value]
    const text = isPage && value === 'FRIENDS' ? 'followers' : name
    return { value, icon, text: t(`createPost.visibility.${text}`) }
  })
  return (
    <ChoiceChips<Choice>
      isSmall
      label={t('createPost.visibility.label')}
      options={options}
      chosen={chosen}
      onChoose={onChoose}
    />
  )
}
