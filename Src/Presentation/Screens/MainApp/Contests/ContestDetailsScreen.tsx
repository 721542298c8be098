import { type ReactElement, useState } from 'react'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useRouteParams } from '@/Core/Navigation/routes'
import { List } from '@/Platform/lists/List'
import { Tabs } from '@/Presentation/Components/Choices/Tabs'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { useStatusBarBackdrop } from '@/Presentation/Components/Frame/statusBarBackdrop'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { Loaded } from '@/Presentation/Loading/Loaded'
import { LoadNotice, RetryLine } from '@/Presentation/Loading/LoadNotice'
import { Spinner } from '@/Presentation/Loading/PagedList'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { Contest } from '@/Services/Contests/contest'
import { hasEnded, rankEntries } from '@/Services/Contests/contestRules'
import { ContestHero } from './ContestHero'
import { ContestInfo, ContestPrizes } from './ContestSections'
import { EnterButton } from './EnterButton'
import { EntryPair, type PairOfEntries, toPairs } from './EntryPair'
import { type ContestState, useContest } from './useContest'

const SECTIONS = [
  { key: 'ranking', label: 'contest.ranking', icon: 'podium-outline' },
  { key: 'prizes', label: 'contest.prizes', icon: 'trophy-outline' },
  { key: 'info', label: 'contest.info', icon: 'information-circle-outline' },
] as const

type Section = (typeof SECTIONS)[number]['key']

/** One contest with its ranking. */
export function ContestDetailsScreen() {
  const { contestId, known: preview } = useRouteParams<'ContestDetailsScreen'>()
  const { t } = useTranslation()
  const contestState = useContest(contestId, preview)
  return (
    <Loaded
      record={contestState}
      onRetry={contestState.refreshAll}
      texts={{
        failed: t('contest.contestNotLoaded'),
        none: t('contest.gone'),
        icon: 'trophy-outline',
      }}
      wrapNotice={(notice) => (
        <ScreenFrame name="ContestDetailsScreen" title={t('contest.title')}>
          {notice}
        </ScreenFrame>
      )}
    >
      {(contest, staleNotice) => (
        <ScreenFrame name="ContestDetailsScreen" background="cards">
          <Details contest={contest} contestState={contestState} staleNotice={staleNotice} />
        </ScreenFrame>
      )}
    </Loaded>
  )
}

const keyOf = ({ key }: PairOfEntries) => key

interface DetailsProps {
  contest: Contest
  contestState: ContestState
  staleNotice?: ReactElement
}

function Details({ contest, contestState, staleNotice }: DetailsProps) {
  const { t } = useTranslation()
  const { bottom } = useSafeAreaInsets()
  const [section, setSection] = useState<Section>('ranking')
  const { ranking, problem, refreshAll, isRefreshing, mayEnter, isEntryPending } = contestState
  const rows = rankEntries(ranking.value?.entries ?? [])
  const { onScrolled, onCoverLayout } = useStatusBarBackdrop({ isDark: true })
  return (
    <>
      <List
        testID="contest-ranking"
        data={section === 'ranking' ? toPairs(rows) : []}
        keyOf={keyOf}
        renderItem={(pair) => <EntryPair pair={pair} cover={contest.coverImage} />}
        header={
          <>
            <ContestHero
              contest={contest}
              ranking={rows}
              isEntryPending={isEntryPending}
              onCoverLayout={onCoverLayout}
            />
            <SectionTabs selected={section} onSelect={setSection} />
            {staleNotice ??
              (section === 'ranking' && rows.length > 0 && ranking.problem && (
                <RetryLine text={t('contest.rankingNotLoaded')} onRetry={ranking.refresh} />
              ))}
          </>
        }
        empty={
          section === 'ranking' ? (
            <Loaded record={ranking} texts={{ failed: t('contest.rankingNotLoaded') }}>
              {() => <NoEntries contest={contest} />}
            </Loaded>
          ) : contestState.isLoading ? (
            <Spinner />
          ) : section === 'prizes' ? (
            <ContestPrizes contest={contest} />
          ) : (
            <ContestInfo contest={contest} />
          )
        }
        onScrolled={onScrolled}
        refreshing={isRefreshing && !problem}
        onRefresh={refreshAll}
        bottomSpace={bottom + 100}
      />
      <EnterButton contest={contest} mayEnter={mayEnter} />
    </>
  )
}

function SectionTabs(props: { selected: Section; onSelect(section: Section): void }) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const tabs = SECTIONS.map(({ key, label, icon }) => ({
    key,
    label: t(label),
    icon: (
      <Icon
        name={icon}
        size={18}
        color={key === props.selected ? palette.primary : palette.secondaryContent}
      />
    ),
  }))
  return <Tabs label={t('contest.sections')} tabs={tabs} fill {...props} />
}

function NoEntries({ contest: { status, endDate } }: { contest: Contest }) {
  const { t } = useTranslation()
  return (
    <LoadNotice
      title={t('contest.noEntries')}
      message={
        status === 'PENDING'
          ? t('contest.waitingApproval')
          : status === 'REJECTED' || hasEnded(endDate)
            ? undefined
            : t('contest.beFirst')
      }
      icon="podium-outline"
    />
  )
}
