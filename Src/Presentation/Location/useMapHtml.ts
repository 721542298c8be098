import { useEffect, useEffectEvent, useState } from 'react'

type HtmlBuilders = typeof import('./buildMapHtml')

/** The HTML of a map page, built once. The map library loads on first use, not with the app. */
export function useMapHtml(build: (builders: HtmlBuilders) => string): string | undefined {
  const [html, setHtml] = useState<string>()
  const buildHtml = useEffectEvent((builders: HtmlBuilders) => setHtml(build(builders)))
  useEffect(() => {
    let isUnmounted = false
    import('./buildMapHtml').then((builders) => {
      if (!isUnmounted) buildHtml(builders)
    })
    return () => {
      isUnmounted = true
    }
  }, [])
  return html
}
