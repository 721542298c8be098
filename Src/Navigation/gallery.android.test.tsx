import { NavigationContainer } from '@react-navigation/native'
import { fireEvent, render, screen } from '@testing-library/react-native'
import { Provider } from 'react-redux'
import { ActiveProfileProvider } from '@/Core/ActiveProfile/ActiveProfile'
import { Store } from '@/Core/Store/store'
import { PlatformRoot } from '@/Platform/frame/PlatformRoot'
import { GalleryScreen } from '@/Presentation/Screens/Gallery/GalleryScreen'
import { galleryEntries } from '@/Presentation/Screens/Gallery/registry'
import { ThemeAndLanguageProvider } from '@/Presentation/Theme/ThemeAndLanguageProvider'
import { expectNoFaults } from './testing/phone'

// The gallery's own buttons: theme, language, "All" and one for each entry.
const OWN_BUTTONS = 3 + galleryEntries.length

test.each(galleryEntries.map(({ title }) => title))(
  'renders without faults, with everything that its buttons open: %s',
  async (title) => {
    render(
      <PlatformRoot>
        <Provider store={Store}>
          <ThemeAndLanguageProvider>
            <ActiveProfileProvider>
              <NavigationContainer>
                <GalleryScreen />
              </NavigationContainer>
            </ActiveProfileProvider>
          </ThemeAndLanguageProvider>
        </Provider>
      </PlatformRoot>,
    )
    const [entryButton] = screen.getAllByRole('button', { name: title })
    if (entryButton) fireEvent.press(entryButton)
    expectNoFaults()
    const count = screen.getAllByRole('button').length
    for (let i = OWN_BUTTONS; i < count; i++) {
      const button = screen.getAllByRole('button')[i]
      if (button) fireEvent.press(button)
      await new Promise((resolve) => setTimeout(resolve, 10))
      expectNoFaults()
    }
  },
)
