import { lazy, Suspense } from 'react'

// A bundle of its own: nobody but developers loads it.
const Gallery = lazy(async () => {
  const { GalleryScreen } = await import('@/Presentation/Screens/Gallery/GalleryScreen')
  return { default: GalleryScreen }
})

export function GalleryPage() {
  return (
    <Suspense>
      <Gallery />
    </Suspense>
  )
}
