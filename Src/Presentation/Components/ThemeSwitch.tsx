import { Switch } from 'react-native'
import { storeData } from '@/Core/Storage/storage'
import { useAppDispatch, useTypedSelector } from '@/Core/Store/store'
import { updateTheme } from '@/Core/Store/themeSlice'

/** Turns the older theme mode; the palettes follow the settings screen instead. */
export function ThemeSwitch() {
  const dispatch = useAppDispatch()
  const isDark = useTypedSelector((state) => state.theme.themeMode) === 'dark'

  const toggle = async () => {
    const record = { themeMode: isDark ? 'light' : 'dark' } as const
    await storeData(record, 'theme')
    dispatch(updateTheme(record))
  }
  return (
    <Switch value={isDark} onValueChange={toggle} thumbColor={isDark ? '#000000' : '#FFFFFF'} />
  )
}
