/*
 * Turns the theme's CSS variables into plain colours, numbers and text styles for the scene. The
 * palette is read first, and the label styles and wire colour are derived from it. The result is a
 * snapshot: after a change of theme the styles have to be created anew.
 */
import { Color } from 'three';
import { getCssVarColor } from '@/ui/colors';
import { type LinearColor, VOLATILITY_STOPS } from '../model/vol-colors';
import type { SpriteTextStyle } from './sprite-text';

/** The theme's colours as the scene takes them, which knows neither variables nor translucent colours. */
const getCssColor = (name: string) => getCssVarColor(name).slice(0, 7) || '#000000';

/**
 * Read again at each call, since the variables change with the theme. `SceneStyles` takes its
 * palette type from here, so a new key needs no second declaration.
 */
function getSurfacePalette() {
  const [foreground, volatility] = [getCssColor('--foreground'), getCssColor('--zent-iv')];
  return {
    background: getCssColor('--card'),
    axisLabel: foreground,
    tickLabel: foreground,
    axisLine: getCssColor('--zent-chart-axis'),
    volAxisLabel: volatility,
    volAxisLine: volatility,
    gridMain: getCssColor('--border'),
    gridSub: getCssColor('--input'),
    wireframe: getCssColor('--muted-foreground'),
    hoverPoint: foreground,
    hoverYZ: volatility,
  } as const;
}

/** All that the scene takes from the theme. */
export interface SceneStyles {
  readonly isDark: boolean;
  readonly palette: ReturnType<typeof getSurfacePalette>;
  /** Of volatility, from the lowest. */
  readonly volatilityStops: readonly LinearColor[];
  readonly oiPutColor: string;
  readonly oiCallColor: string;
  readonly oiAxisColor: string;
  readonly wireColor: string;
  readonly axisTitleTextStyle: SpriteTextStyle;
  readonly hoverTextStyle: SpriteTextStyle;
  readonly volAxisTextStyle: SpriteTextStyle;
}

/** Mixes in linear light, as the scene does. */
export const mixColors = (from: string, to: string, share: number) =>
  `#${new Color(from).lerp(new Color(to), share).getHexString()}`;

/** Reads the theme that is on the screen now. */
export function createSceneStyles(isDark: boolean): SceneStyles {
  const palette = getSurfacePalette();
  // The outline has the background's colour, so it cuts a gap into lines behind the letters. Its
  // width is in page pixels: `drawSpriteText` multiplies it by the ratio, so 3 becomes 6 canvas
  // pixels at a ratio of 2.
  const outlined = (fillColor: string) => ({ fillColor, strokeColor: palette.background, strokeWidth: 3 });
  // Steps the titles back behind the tick labels by moving them towards the background, 26% of the
  // way in the dark theme and 14% in the light one.
  const axisTitle = mixColors(palette.axisLabel, palette.background, isDark ? 0.26 : 0.14);
  return {
    isDark,
    palette,
    volatilityStops: VOLATILITY_STOPS.map(
      (name) => new Color(getCssColor(name)).toArray() as [number, number, number],
    ),
    oiPutColor: getCssColor('--zent-green'),
    oiCallColor: getCssColor('--zent-red'),
    oiAxisColor: getCssColor('--zent-open-interest'),
    wireColor: isDark ? palette.wireframe : palette.axisLine,
    axisTitleTextStyle: outlined(axisTitle),
    hoverTextStyle: outlined(palette.tickLabel),
    volAxisTextStyle: outlined(palette.volAxisLabel),
  };
}
