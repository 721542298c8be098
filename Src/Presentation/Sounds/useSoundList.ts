/*
 * Turns typed text into a trimmed, delayed search term and loads the matching sounds page by page,
 * with that term as the list's key. The text changes at once, so that the field can follow the
 * typing, while the term waits for the timer.
 */
import { useEffect, useState } from 'react'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import { isPausedSound, type MusicDisplayItem } from '@/Services/Music/mapMusic'
import { fetchMusicList } from '@/Services/Music/music'

/** Debounces the search: it starts once the person has stopped typing. */
const SEARCH_DELAY_MS = 300

export const soundKey = ({ id, musicKey, audio }: MusicDisplayItem): string =>
  String(id ?? musicKey ?? audio)

/** The available sounds that match the typed text. */
export function useSoundList(pageSize: number) {
  const [text, setText] = useState('')
  const [search, setSearch] = useState('')
  useEffect(() => {
    const query = text.trim()
    // An emptied field skips the wait: "  " is trimmed to "" and gets 0 ms, "ab" gets 300.
    const timer = setTimeout(() => setSearch(query), query ? SEARCH_DELAY_MS : 0)
    return () => clearTimeout(timer)
  }, [text])

  const list = usePagedList<MusicDisplayItem>(search, {
    keyOf: soundKey,
    async load({ offset }) {
      const params = { limit: pageSize, offset, search }
      const { sounds, receivedCount, hasMore } = await fetchMusicList(params)
      return { rows: sounds.filter((sound) => !isPausedSound(sound)), receivedCount, hasMore }
    },
    keepsPreviousRows: true,
  })
  return { ...list, text, setText, search }
}
