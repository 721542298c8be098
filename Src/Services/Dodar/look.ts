import type { FeelsBeautySettings, FeelsEffectConfig } from '@/Core/types'
import type { FeelsVideoExportSettings } from '@/Platform/phone/ownModules'

interface FeelsFilterPreset {
  key: string
  /** Colour over the whole picture. */
  tint: string
  opacity: number
  /** Colour of a panel that covers most of the picture. */
  accent: string
  /** Strength of the glow and of the accent colour, from 0 to 1. */
  glowBoost: number
}

/** In the order in which they are offered. */
export const FEELS_FILTER_PRESETS = [
  { key: 'original', tint: 'transparent', opacity: 0, accent: '#FFFFFF', glowBoost: 0 },
  { key: 'vibe', tint: '#FF7A18', opacity: 0.12, accent: '#FF9A3D', glowBoost: 0.08 },
  { key: 'pearl', tint: '#F6C7FF', opacity: 0.1, accent: '#F7A8FF', glowBoost: 0.12 },
  { key: 'mint', tint: '#7BE7C8', opacity: 0.09, accent: '#6FE3B9', glowBoost: 0.05 },
  { key: 'cinema', tint: '#13233D', opacity: 0.18, accent: '#8FB8FF', glowBoost: 0.03 },
  { key: 'sunset', tint: '#FF4D6D', opacity: 0.14, accent: '#FF8C5A', glowBoost: 0.09 },
  { key: 'neon', tint: '#00C2FF', opacity: 0.13, accent: '#6CFFB8', glowBoost: 0.11 },
] as const satisfies readonly FeelsFilterPreset[]

export type FilterKey = (typeof FEELS_FILTER_PRESETS)[number]['key']

const DEFAULT_FEELS_BEAUTY_SETTINGS: FeelsBeautySettings = {
  smooth: 34,
  tone: 26,
  warmth: 18,
  brighten: 22,
  definition: 16,
  contour: 14,
}

/** A look with only this filter: the app offers no face effects. */
export const filterEffect = (filterKey: FilterKey): FeelsEffectConfig => ({
  filterKey,
  faceFilterKey: 'none',
  beautyEnabled: false,
  beautySettings: DEFAULT_FEELS_BEAUTY_SETTINGS,
})

/** The filter with this key; "original" for an unknown key. */
export const getFeelsFilterPreset = (key: string): (typeof FEELS_FILTER_PRESETS)[number] =>
  FEELS_FILTER_PRESETS.find((preset) => preset.key === key) ?? FEELS_FILTER_PRESETS[0]

/** Colours and opacities of the layers that preview a look over the video. */
interface FeelsPreviewOverlays {
  baseGlow: number
  toneGlow: number
  warmthGlow: number
  filterTint: string
  filterOpacity: number
  accentTint: string
  accentOpacity: number
}

const beautyAmounts = ({ beautyEnabled, beautySettings }: FeelsEffectConfig) => {
  const amount = (name: keyof FeelsBeautySettings) =>
    beautyEnabled ? Number(beautySettings?.[name]) || 0 : 0
  return {
    smooth: amount('smooth'),
    tone: amount('tone'),
    warmth: amount('warmth'),
    brighten: amount('brighten'),
    definition: amount('definition'),
    contour: amount('contour'),
  }
}

export function buildFeelsPreviewOverlays(config: FeelsEffectConfig): FeelsPreviewOverlays {
  const { tint, opacity, accent, glowBoost } = getFeelsFilterPreset(config.filterKey)
  const { smooth, tone, warmth, brighten } = beautyAmounts(config)
  const isOn = config.beautyEnabled
  return {
    baseGlow: isOn ? 0.02 + smooth / 1200 + brighten / 1500 : 0,
    toneGlow: (isOn ? 0.03 + tone / 1000 : 0) + glowBoost * 0.25,
    warmthGlow: warmth / 1200,
    filterTint: tint,
    filterOpacity: opacity,
    accentTint: accent,
    accentOpacity: glowBoost * 0.45,
  }
}

/** The settings for rendering a look into the video file. */
export function buildFeelsVideoExportSettings(config: FeelsEffectConfig): FeelsVideoExportSettings {
  const { filterTint, filterOpacity, accentTint, accentOpacity } = buildFeelsPreviewOverlays(config)
  const { smooth, tone, warmth, brighten, definition, contour } = beautyAmounts(config)
  return {
    filterTint: filterTint === 'transparent' ? '#000000' : filterTint,
    filterOpacity,
    accentTint,
    accentOpacity,
    smoothAmount: smooth / 100,
    toneAmount: tone / 100,
    warmthAmount: warmth / 100,
    brightenAmount: brighten / 100,
    definitionAmount: definition / 100,
    contourAmount: contour / 100,
    faceFilterOverlay: null,
  }
}

/** Whether the look has a filter or effect; one that this version does not know counts too. */
export function hasVisibleFeelsEffect(config?: FeelsEffectConfig): boolean {
  if (!config) return false
  if (config.filterKey !== 'original' || config.faceFilterKey !== 'none') return true
  return Object.values(beautyAmounts(config)).some((amount) => amount > 0)
}
