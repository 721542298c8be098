import { useSyncExternalStore } from 'react'
import type { TextStyle } from 'react-native'
import { createListeners } from '@/Platform/listeners'

/** `fontWeight` only affects characters that this font lacks: they come from a fallback font. */
type FontStyle = Pick<TextStyle, 'fontFamily' | 'fontWeight'>

/** The colours, fonts and texts of the platform layer's dialogs, toasts and tools. */
interface PlatformTheme {
  dark: boolean
  colours: {
    background: string
    /** The background of what appears above a screen, such as dialogs and toasts. */
    card: string
    text: string
    faintText: string
    line: string
    accent: string
    onAccent: string
    danger: string
    success: string
    backdrop: string
  }
  /** A weight that is missing here uses the default font. */
  fonts: { regular?: FontStyle; medium?: FontStyle; bold?: FontStyle }
  words: {
    ok: string
    cancel: string
    done: string
    confirm: string
    back: string
    copy: string
    copied: string
    share: string
    crop: string
    chooseAccount: string
    notices: string
    clearAll: string
    editPhoto: string
    stickers: string
    remove: string
    start: string
    end: string
    rowFailed: string
  }
}

const lightColours: PlatformTheme['colours'] = {
  background: '#FFFFFF',
  card: '#FFFFFF',
  text: '#0F172A',
  faintText: '#616A78',
  line: '#E6E8EC',
  accent: '#E0316F',
  onAccent: '#FFFFFF',
  danger: '#D3302F',
  success: '#1E9150',
  backdrop: 'rgba(10, 14, 20, 0.5)',
}

const darkColours: PlatformTheme['colours'] = {
  background: '#17181C',
  card: '#26282E',
  text: '#F2F4F7',
  faintText: '#A9B0BC',
  line: '#3B3E46',
  accent: '#FF7AA8',
  onAccent: '#2B0A17',
  danger: '#FF8078',
  success: '#57C98A',
  backdrop: 'rgba(0, 0, 0, 0.65)',
}

let theme: PlatformTheme = {
  dark: false,
  colours: lightColours,
  fonts: {},
  words: {
    ok: 'OK',
    cancel: 'Cancel',
    done: 'Done',
    confirm: 'Confirm',
    back: 'Back',
    copy: 'Copy',
    copied: 'Copied',
    share: 'Share',
    crop: 'Crop',
    chooseAccount: 'Choose an account',
    notices: 'Notices',
    clearAll: 'Clear all',
    editPhoto: 'Edit photo',
    stickers: 'Stickers',
    remove: 'Remove',
    start: 'Start',
    end: 'End',
    rowFailed: 'This could not be shown.',
  },
}

const listeners = createListeners()

/** Changes only the given values. A new value of `dark` first resets all colours. */
export function setPlatformTheme(change: {
  dark?: boolean
  colours?: Partial<PlatformTheme['colours']>
  fonts?: PlatformTheme['fonts']
  words?: Partial<PlatformTheme['words']>
}): void {
  const dark = change.dark ?? theme.dark
  const base = dark === theme.dark ? theme.colours : dark ? darkColours : lightColours
  theme = {
    dark,
    colours: { ...base, ...change.colours },
    fonts: { ...theme.fonts, ...change.fonts },
    words: { ...theme.words, ...change.words },
  }
  listeners.notify()
}

export function platformTheme(): PlatformTheme {
  return theme
}

export function usePlatformTheme(): PlatformTheme {
  return useSyncExternalStore(listeners.add, platformTheme, platformTheme)
}
