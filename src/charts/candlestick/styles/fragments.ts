/*
 * Supplies the colours and small style records that the default builders spread into their trees.
 * Some are functions that take a size, colour or opacity, others are constants. The constants hold
 * only strings and numbers, so a spread copies them fully; border makes a new dash list at each
 * call, as a spread would share it.
 */
import { getColorWithOpacity } from '@/ui/colors';
import type { ChangeColors, CompareRule, Font } from './style-types';

/** What the default styles are made of. */

export const Color = {
  RED: '#F92855',
  GREEN: '#2DC08E',
  WHITE: '#FFFFFF',
  GREY: '#76808F',
  BLUE: '#1677FF',
} as const;

export const faded = getColorWithOpacity;

export const font = (size: number): Font => ({ size, family: 'Helvetica Neue', weight: 'normal' });

/**
 * The colour for no change is never faded. The test is against undefined, so an opacity of 0 still
 * goes through faded.
 */
export const changeColors = (opacity?: number): ChangeColors => ({
  upColor: opacity === undefined ? Color.GREEN : faded(Color.GREEN, opacity),
  downColor: opacity === undefined ? Color.RED : faded(Color.RED, opacity),
  noChangeColor: Color.GREY,
});

/**
 * Without the cast the field would widen to string and not fit the style types.
 */
export const againstOpen = { compareRule: 'current_open' as CompareRule };

export const padding = (size: number) => ({
  paddingLeft: size,
  paddingTop: size,
  paddingRight: size,
  paddingBottom: size,
});

export const textMargin = { marginLeft: 8, marginTop: 4, marginRight: 8, marginBottom: 4 };
export const tooltipOffset = { offsetLeft: 4, offsetTop: 6, offsetRight: 4, offsetBottom: 6 };

export const border = (size: number, color: string) => ({
  borderStyle: 'solid' as const,
  borderSize: size,
  borderDashedValue: [2, 2],
  borderColor: color,
});

/** White on a filled box: prices and times at the axes. */
export const labelText = (borderSize: number, borderColor: string) => ({
  style: 'fill' as const,
  ...font(12),
  ...padding(4),
  ...border(borderSize, borderColor),
  color: Color.WHITE as string,
  borderRadius: 2,
});
