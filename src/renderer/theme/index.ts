export type { ColorScheme, TarvikTheme, TarvikThemeName } from './themes';
export { TARVIK_THEME_NAMES, TARVIK_THEMES } from './themes';
export { readTarvikTheme, startThemeSync, useTarvikTheme } from './use-tarvik-theme';
