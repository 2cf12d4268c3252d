export type ColorScheme = 'dark' | 'light';
export type TarvikThemeName = 'light' | 'claude' | 'dark';

export interface TarvikTheme {
  id: TarvikThemeName;
  label: string;
  colorScheme: ColorScheme;
}

/** The themes in the order in which the theme toggle shows them. */
export const TARVIK_THEMES: readonly TarvikTheme[] = [
  { id: 'light', label: '浅色', colorScheme: 'light' },
  { id: 'claude', label: '暖色', colorScheme: 'light' },
  { id: 'dark', label: '深色', colorScheme: 'dark' },
];

export const TARVIK_THEME_NAMES = TARVIK_THEMES.map((theme) => theme.id);

/** The page's inline script reads the same key before anything is painted. */
export const THEME_STORAGE_KEY = 'quorvane-tarvik-theme';
const DEFAULT_THEME: TarvikThemeName = 'dark';

export function toThemeName(stored: string | null): TarvikThemeName {
  return TARVIK_THEMES.find((theme) => theme.id === stored)?.id ?? DEFAULT_THEME;
}

export function colorSchemeOf(name: TarvikThemeName): ColorScheme {
  return TARVIK_THEMES.find((theme) => theme.id === name)?.colorScheme ?? 'dark';
}
