import { useEffect, useEffectEvent, useState } from 'react'

type Pages = typeof import('./buildMapHtml')

/** The HTML of a map page, built once. The map library loads on first use, not with the app. */
export function usePageText(write: (pages: Pages) => string): string | undefined {
  const [html, setHtml] = useState<string>()
  const start = useEffectEvent((pages: Pages) => setHtml(write(pages)))
  useEffect(() => {
    let isOver = false
    import('./buildMapHtml').then((pages) => {
      if (!isOver) start(pages)
    })
    return () => {
      isOver = true
    }
  }, [])
  return html
}
