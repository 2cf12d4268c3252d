import { getCssVarColor } from '@/ui/colors';
import { type ThemeName, useThemeName } from '@/ui/theme-name';
import { type CloudColors, readCloudColors } from './colors';

const known = new Map<ThemeName, CloudColors>();

/** Those of the theme on the screen; the style sheet is read once for each. */
export function useCloudColors(): CloudColors {
  const theme = useThemeName();
  const colors = known.get(theme) ?? readCloudColors(getCssVarColor);
  known.set(theme, colors);
  return colors;
}
