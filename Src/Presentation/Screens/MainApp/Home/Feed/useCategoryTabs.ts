import { useEffect, useState } from 'react'
import { afterFirstContent } from '@/Core/Session/startUp'
import { useHasSession } from '@/Core/Session/token'
import { onReconnect } from '@/Platform/network/network'
import { fetchCategories } from '@/Services/Categories/fetchCategories'
import { DEFAULT_CATEGORY_TABS, toCategoryTabs } from './categoryTabs'

/**
 * The chips above the feed. If the server's categories cannot be loaded, the current chips stay and
 * it retries on reconnect.
 */
export function useCategoryTabs() {
  const hasSession = useHasSession()
  const [tabs, setTabs] = useState(DEFAULT_CATEGORY_TABS)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the categories may differ per person
  useEffect(() => {
    let isCurrent = true
    let stopWaiting = () => {}
    const loadCategoryTabs = async () => {
      stopWaiting()
      try {
        const loadedTabs = toCategoryTabs(await fetchCategories())
        if (isCurrent && loadedTabs) setTabs(loadedTabs)
      } catch (error) {
        console.warn('Loading the categories failed:', error)
        if (isCurrent) stopWaiting = onReconnect(loadCategoryTabs)
      }
    }
    stopWaiting = afterFirstContent(loadCategoryTabs)
    return () => {
      isCurrent = false
      stopWaiting()
    }
  }, [hasSession])
  return tabs
}
