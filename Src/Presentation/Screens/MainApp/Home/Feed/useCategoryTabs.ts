import { useEffect, useState } from 'react'
import { afterFirstContent } from '@/Core/Session/startUp'
import { useHasSession } from '@/Core/Session/token'
import { onReconnect } from '@/Platform/network/network'
import { fetchCategories } from '@/Services/Categories/fetchCategories'
import { categoryTabsOf, DEFAULT_CATEGORY_TABS } from './categoryTabs'

/**
 * The chips above the feed. While the server's are not to be had, those that are there stay, and a
 * phone that finds its network again asks once more.
 */
export function useCategoryTabs() {
  const hasSession = useHasSession()
  const [tabs, setTabs] = useState(DEFAULT_CATEGORY_TABS)
  // biome-ignore lint/correctness/useExhaustiveDependencies: each person may be offered others
  useEffect(() => {
    let isCurrent = true
    let stopWaiting = () => {}
    const loadCategoryTabs = async () => {
      stopWaiting()
      try {
        const found = categoryTabsOf(await fetchCategories())
        if (isCurrent && found) setTabs(found)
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
