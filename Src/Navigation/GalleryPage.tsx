import { lazy, Suspense } from 'react'

// In a bundle of its own, as only developers need it.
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
