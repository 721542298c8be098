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
import { debounceSearch } from './debounceSearch'
import { RightsSwitches } from './RightsSwitches'
import { applyRights, DEFAULT_RIGHTS } from './rights'
import type { PageAccess } from './usePageAccess'

const MAX_PEOPLE = 8

/** Finds people and invites them to help run the page. */
export function InviteSection({ page, mayEdit, grants, busy: busyUserIds, invite }: PageAccess) {
  const { t } = useTranslation()
  const { userId: myId } = useActor()
  const [text, setText] = useState('')
  const [rights, setRights] = useState(DEFAULT_RIGHTS)
  const term = text.trim()
  const results = usePagedList<FoundAuthor>(term || null, {
    keyOf: ({ id }) => id,
    async load({ signal }) {
      await debounceSearch(signal)
      const response = await searchFor('people', term, 1)
      return { rows: response.found.people ?? [], hasMore: false }
    },
    keepsPreviousRows: true,
  })
  const helperIds = [myId, page.value?.ownerUserId, ...grants.rows.map(({ user }) => user.user_id)]
  const people = term
    ? results.rows.filter(({ id }) => !helperIds.includes(id)).slice(0, MAX_PEOPLE)
    : []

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
        onChange={(changes) => setRights(applyRights(rights, changes))}
      />
      {!mayEdit && (
        <CommonTypography variant="semiRegular" color="secondaryContent" textStyle={styles.note}>
          {t('pageAccess.onlyFull')}
        </CommonTypography>
      )}
      {term !== '' && results.phase === 'loading' && !people.length && <Spinner />}
      {term !== '' && results.phase === 'failed' && (
        <RetryLine text={t('pageAccess.notSearched')} onRetry={results.retry} />
      )}
      {term !== '' && results.phase === 'ended' && !people.length && (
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
                isBusy={busyUserIds.includes(id)}
                disabled={!mayEdit}
                onPress={async () => {
                  if (!(await invite(id, rights))) return
                  setText('')
                  setRights(DEFAULT_RIGHTS)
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
