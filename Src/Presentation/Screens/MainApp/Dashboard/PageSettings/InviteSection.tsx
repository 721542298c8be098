import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { PersonRow } from '@/Presentation/Components/Rows/PersonRow'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { RetryLine } from '@/Presentation/Loading/LoadNotice'
import { Spinner } from '@/Presentation/Loading/PagedList'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import { useTranslation } from '@/Presentation/Translations/translator'
import { type FoundAuthor, searchFor } from '@/Services/Search/search'
import { RightsSwitches } from './RightsSwitches'
import { INVITATION, withRights } from './rights'
import { typingEnds } from './typingEnds'
import type { PageAccess } from './usePageAccess'

const SHOWN = 8

/** Finds people and invites them to help run the page. */
export function InviteSection({ page, mayEdit, grants, busy, invite }: PageAccess) {
  const { t } = useTranslation()
  const { userId: me } = useActor()
  const [text, setText] = useState('')
  const [rights, setRights] = useState(INVITATION)
  const term = text.trim()
  const found = usePagedList<FoundAuthor>(term || null, {
    keyOf: ({ id }) => id,
    async load({ signal }) {
      await typingEnds(signal)
      const page = await searchFor('people', term, 1)
      return { rows: page.found.people ?? [], hasMore: false }
    },
    keepsFormer: true,
  })
  const helpers = [me, page.value?.ownerUserId, ...grants.rows.map(({ user }) => user.user_id)]
  const people = term ? found.rows.filter(({ id }) => !helpers.includes(id)).slice(0, SHOWN) : []

  return (
    <View>
      <TextField
        label={t('pageAccess.findPeople')}
        editable={mayEdit}
        value={text}
        onChangeText={setText}
      />
      <RightsSwitches
        rights={rights}
        disabled={!mayEdit}
        onChange={(changes) => setRights(withRights(rights, changes))}
      />
      {!mayEdit && (
        <CommonTypography variant="semiRegular" color="secondaryContent" textStyle={styles.note}>
          {t('pageAccess.onlyFull')}
        </CommonTypography>
      )}
      {term !== '' && found.phase === 'loading' && !people.length && <Spinner />}
      {term !== '' && found.phase === 'failed' && (
        <RetryLine text={t('pageAccess.notSearched')} onRetry={found.retry} />
      )}
      {term !== '' && found.phase === 'ended' && !people.length && (
        <CommonTypography variant="semiRegular" color="secondaryContent" textStyle={styles.note}>
          {t('pageAccess.nobodyFound')}
        </CommonTypography>
      )}
      <View style={styles.people}>
        {people.map(({ id, name, image, username, isVerified }) => (
          <PersonRow
            key={id}
            name={name}
            image={image}
            isVerified={isVerified}
            line={`@${username ?? id}`}
            end={
              <SmallButton
                label={t('pageAccess.invite')}
                isMain
                isBusy={busy.includes(id)}
                disabled={!mayEdit}
                onPress={async () => {
                  if (!(await invite(id, rights))) return
                  setText('')
                  setRights(INVITATION)
                }}
              />
            }
          />
        ))}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  note: { paddingVertical: 8, textAlign: 'center' },
  // Cancels the card's padding: the rows have their own.
  people: { marginHorizontal: -16 },
})
