/*
 * Reads the theme's colours and the font at an element into plain values for the canvas. They do
 * not follow a change of theme by themselves, so BubbleField reads them again in its refresh.
 */
import { colorWithAlphaHex, getCssVarColor } from '@/ui/colors';

const GLOW = 0.4;

/**
 * `none` keeps the hue at zero opacity.
 */
function paintOf(color: string) {
  return { fill: color, glow: colorWithAlphaHex(color, GLOW), none: colorWithAlphaHex(color, 0) };
}

/** The theme's colours as a canvas takes them. */
export function readBubblePalette(element: Element) {
  const color = (name: string) => getCssVarColor(name, element);
  return {
    rise: paintOf(color('--zent-red')),
    fall: paintOf(color('--zent-green')),
    dim: paintOf(color('--muted-foreground')),
    ground: color('--compass-base'),
    line: color('--market-panorama-axis-line'),
    text: color('--foreground'),
    font: `10px ${getComputedStyle(element).fontFamily}`,
  };
}

export type BubblePalette = ReturnType<typeof readBubblePalette>;
